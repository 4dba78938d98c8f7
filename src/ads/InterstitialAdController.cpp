#include "ads/InterstitialAdController.h"

#include "ads/AdAnalytics.h"
#include "ads/AdService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Device.h"
#include "foundation/app/Constants.h"
#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"

namespace game {
namespace {
constexpr float LongestLoad = 60, LongestSilence = 3;  // seconds in which the game is awake

Routine WaitAwake(float seconds) {
  const FocusAwareStopwatch watch;
  while (watch.ElapsedSeconds() < seconds) co_await NextFrame();
}
}  // namespace

InterstitialAdController::InterstitialAdController(AdUnit unit) : _unit(std::move(unit)) {
  auto& library = AdMediation::Instance();
  _library.push_back(library.Loaded.Subscribe({this, [this](const AdMediation::Ad& ad) { OnLoaded(ad); }}));
  _library.push_back(
      library.LoadFailed.Subscribe({this, [this](const AdMediation::Failure& failure) { OnLoadFailed(failure); }}));
  ListenToShownAd();
  GameLogicCallbackService::Instance().Register(*this);
}

// Loading

void InterstitialAdController::StartLoadNewInterstitialAdFlow() {
  const char* const obstacle = _waiting.IsRunning() ? "Ad callback fail task exist skipping load this time."
                               : _isRequested
                                   ? "InterstitialAdController load cancelled due to active ad load operation."
                               : _ad ? "InterstitialAdController checked: All ads are ready, resetting retry count."
                                     : nullptr;
  if (obstacle) return LogManager::LogInfo(LogTag::Ads, "{}", obstacle);
  LogManager::LogInfo(LogTag::Ads, "InterstitialAdController starting to load interstitial ads.");
  _loading.Stop();  // it may be waiting for its next try
  _loading = Routines::Instance().Start(LoadAds());
}

InterstitialAdController::LoadState InterstitialAdController::GetLoadState() const {
  if (_ad) return LoadState::AdReady;
  return _isRequested ? LoadState::Loading : _loading.IsRunning() ? LoadState::WaitingRetry : LoadState::Idle;
}

Routine InterstitialAdController::LoadAds() {
  for (_retryCount = 0; Device::Instance().Network() != Reachability::None;) {
    co_await LoadAd();
    if (_ad) co_return;
    if (_bidFloor.TryRegisterLoadFailure()) {
      LogManager::LogInfo(LogTag::Ads, "Bid floor steps exhausted. Waiting for next main scene initialize.");
      co_return;
    }
    if (Device::Instance().Network() == Reachability::None) co_return;
    co_await WaitAwake(float(_bidFloor.GetStepRetryWaitDuration(_retryCount)));
    if (_ad) co_return;  // it has come late
    if (++_retryCount >= _bidFloor.GetMaxRetryCount()) {
      LogManager::LogInfo(LogTag::Ads, "Retry count passed available retry count. Stopping.");
      co_return;
    }
  }
}

Routine InterstitialAdController::LoadAd() {
  const auto floor = _bidFloor.GetBidFloor();
  _requestStep = _bidFloor.GetAdRequestStepData();
  LogManager::LogInfo(LogTag::Ads, "New interstitial ad requested. BidFloor: {}, Step: {}", floor.value_or("none"),
                      _requestStep.StepIncreaseIndex);
  AdService::TellPrivacy();
  auto& library = AdMediation::Instance();
  library.Set({_unit.Id, "disable_auto_retries", "true"});
  library.Set({_unit.Id, "jC7Fp", floor});  // the least price
  _sentBidFloor = floor.value_or("");
  _requestTime = Clock::Instance().RealTime();
  _isRequested = true;
  library.Load(_unit.Id);

  const FocusAwareStopwatch watch;
  while (_isRequested && watch.ElapsedSeconds() < LongestLoad) co_await NextFrame();
  if (_isRequested) OnLoadFailed({.Code = -1, .Text = "Failed without any answer"});
}

static int64_t MillisecondsSince(double realTime) {
  return int64_t((Clock::Instance().RealTime() - realTime) * 1000);
}
// An ad that comes after the wait for it has ended is kept all the same.
void InterstitialAdController::OnLoaded(const AdMediation::Ad& ad) {
  if (ad.Unit != _unit.Id) return;
  _isRequested = false;
  _ad.emplace(ad, _unit, MillisecondsSince(_requestTime), _requestStep);
  _bidFloor.OnAdLoaded(*_ad);
  LogManager::LogInfo(LogTag::Ads, "Ad loaded. {}", _ad->ToString());
  GameAnalytics::SendAdLoadedActionEvent(*_ad);
}
void InterstitialAdController::OnLoadFailed(const AdMediation::Failure& failure) {
  if (!std::exchange(_isRequested, false)) return;
  const int64_t responseTime = MillisecondsSince(_requestTime);
  LogManager::LogInfo(LogTag::Ads, "Ad failed to load. Response Time: {}, Error: Code {} - {}", responseTime,
                      failure.Code, failure.Text);
  GameAnalytics::SendAdFailedToLoadActionEvent(_unit, responseTime, failure, _requestStep);
}

// Pacing

bool InterstitialAdController::CanShowAd(const AdData& pacing) const {
  const double now = Clock::Instance().RealTime();
  const auto minutesInstalled = std::chrono::duration<double, std::ratio<60>>(
      Clock::Instance().UtcNow() - AppsFlyerService::Instance().InstallDateForLogin());
  constexpr double minute = Constants::SecondsInAMinute;
  const struct {
    const char* Name;
    double Is, MustBe;
  } rules[] = {
      {"first ad cooldown", minutesInstalled.count(), pacing.FirstAdCooldown},
      {"minimum level", double(InventoryService::Instance().CurrentLevel()), double(pacing.FirstInterstitialLevel)},
      {"win frequency", double(_wins), double(pacing.FrequencyWin)},
      {"try frequency", double(_tries), double(pacing.FrequencyTry)},
      {"session cooldown", now / minute, pacing.SessionStartCooldown},
      {"between ad cooldown", (now - _lastShownAdTime) / minute, pacing.AdIntervalCooldown}};
  for (const auto& rule : rules)
    if (rule.MustBe > 0 && rule.Is < rule.MustBe) {  // a wrong clock may make `Is` negative
      LogManager::LogInfo(LogTag::Ads, "Can't show ad because of {}. Current value: {}. Minimum value: {}", rule.Name,
                          rule.Is, rule.MustBe);
      return false;
    }
  return true;
}

// Showing

void InterstitialAdController::ShowAd(Callback<AdResult> onOver) {
  _shownAd = std::exchange(_ad, {});
  _shownAd->ShowTime = TimeService::Instance().CurrentTimeInSeconds();
  _wins = _tries = 0;
  _onOver = std::move(onOver);
  _waiting.Stop();
  _waiting = Routines::Instance().Start(WaitForAnswer());
  AdMediation::Instance().Show(_unit.Id);
}

// Only seconds in which the game is awake count: it sleeps while an ad is open. So this gives up if the ad does not
// open, or if nobody tells that it has closed.
Routine InterstitialAdController::WaitForAnswer() {
  co_await WaitAwake(LongestSilence);
  LogManager::LogInfo(LogTag::Ads, "Requested time has passed, there is a chance that ad callback did not fired");
  GoOn(AdResult::Fail);
}
void InterstitialAdController::GoOn(AdResult result) {
  _lastShownAdTime = Clock::Instance().RealTime();
  std::exchange(_onOver, {})(result);
}
void InterstitialAdController::OnShowEnded(AdResult result) {
  _waiting.Stop();
  GoOn(result);
  StartLoadNewInterstitialAdFlow();
}

void InterstitialAdController::ListenToShownAd() {
  auto& library = AdMediation::Instance();
  const auto listen = [&](Event<const AdMediation::Ad&>& event, const char* name, const char* action, auto call) {
    _library.push_back(event.Subscribe({this, [this, name, action, call](const AdMediation::Ad& ad) {
      if (!_shownAd) return;  // the ad was shown before a restart of the game
      LogManager::LogInfo(LogTag::Ads, "Ad {}. {}", name, _shownAd->ToString());
      _shownAd->IsSameAs(ad);
      if (action) GameAnalytics::SendGatheredAdActionEvent(action, *_shownAd);
      call(*this);
    }}));
  };
  const auto nothing = [](InterstitialAdController&) {};
  listen(library.Displayed, "is opening", "AdOpening", [](InterstitialAdController& self) {
    if (!self._waiting.IsRunning()) return;  // too late: the game goes on already
    self._waiting.Stop();
    self._waiting = Routines::Instance().Start(self.WaitForAnswer());
  });
  listen(library.Clicked, "clicked", "AdClicked", nothing);
  listen(library.RevenuePaid, "revenue paid", "AdDidRecordImpression", nothing);
  listen(library.Hidden, "closed", nullptr, [](InterstitialAdController& self) {
    const InterstitialAd ad = *std::exchange(self._shownAd, {});
    GameAnalytics::SendAdClosedActionEvent(ad, TimeService::Instance().CurrentTimeInSeconds() - ad.ShowTime);
    self.OnShowEnded(AdResult::Success);
  });
  _library.push_back(library.DisplayFailed.Subscribe({this, [this](const AdMediation::Failure& failure) {
    if (!_shownAd) return;
    LogManager::LogWarning(LogTag::Ads, "Ad failed to show. {}, Error Code: {}. Network Error Code: {} Error: {}",
                           _shownAd->ToString(), failure.Code, failure.NetworkCode, failure.NetworkText);
    GameAnalytics::SendFailedToShowAdActionEvent(*_shownAd, failure);
    _shownAd.reset();
    OnShowEnded(AdResult::Fail);
  }}));
  _library.push_back(library.CreativeKnown.Subscribe({this, [this](const std::string& creative) {
    if (_shownAd) _shownAd->CreativeId = creative;
  }}));
  _library.push_back(library.Replaced.Subscribe([](const AdMediation::Ad& before, const AdMediation::Ad& now) {
    constexpr double thousand = 1000;  // as ads are paid
    CrashReporter::Instance().LogEvent("AdReloaded", {{"ad_unit_id", now.Unit},
                                                      {"expired_ad_network", before.Network},
                                                      {"expired_ad_ecpm", before.Revenue * thousand},
                                                      {"reloaded_ad_network", now.Network},
                                                      {"reloaded_ad_ecpm", now.Revenue * thousand}});
  }));
}
}  // namespace game
