/*
 * Queues a banner for each mission stage that new progress completes, and shows them one at a time
 * on the home screen. OnProgress finds the stages, Add decides at which moment and in which order
 * they come, and TryShow takes the first that fits the moment it is called for. When a banner has
 * left, TryShow runs again for the same moment, so the queue empties itself. The view is created
 * at first need and then reused.
 */
#include "events/missioncenter/MissionBanners.h"

#include <algorithm>

#include "events/duckrace/DuckRaceInfoDialog.h"
#include "events/missioncenter/MissionBannerView.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/missioncenter/MissionCenterFlowTasks.h"
#include "foundation/logging/LogManager.h"
#include "player/DelayedRewardService.h"
#include "player/TimeService.h"
#include "system/ApplicationActionService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
bool IsAtHome() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope);
}
bool IsDialogOpen() {
  return DialogService::Instance().IsAnyActiveDialog();
}
// A banner would cover the counter that the coins fly to.
bool AreCoinsFlying() {
  return DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin) > 0;
}
bool IsDuckRaceOpen() {
  return dynamic_cast<DuckRaceInfoDialog*>(DialogService::Instance().CurrentDialog());
}
}  // namespace

MissionBanners::MissionBanners() {
  _subscriptions.push_back(MissionCenterEventService::Instance().OnMissionProgress.Subscribe(
      {this, [this](const MissionEntry& mission, int index, int progress) { OnProgress(mission, index, progress); }}));
  _subscriptions.push_back(
      TimeService::Instance().OnSecondPass.Subscribe({this, [this] { TryShow(Moment::Anytime); }}));
  _subscriptions.push_back(DialogService::Instance().OnDialogShown.Subscribe({this, [this] { OnDialogShown(); }}));
  _subscriptions.push_back(DialogService::Instance().OnDialogClosed.Subscribe({this, [this] {
    // A banner hidden this way doesn't call back, so the next one waits for another trigger.
    if (_view) _view->Hide();
  }}));
  _subscriptions.push_back(ApplicationActionService::Instance().OnProgressActionTriggered.Subscribe(
      {this, [this](const ProgressActionData& action) {
    if (action.ActionType != ProgressActionType::SpaceTripStageReached) return;
    // These banners are added with IsDue false and wait for the stage itself. Reaching stage 5
    // frees those whose goal is 5.
    for (Waiting& each : _waiting)
      if (each.When == Moment::AtSpaceTripStage && each.Banner.To == action.Progress) each.IsDue = true;
    TryShow(Moment::AtSpaceTripStage);
  }}));
}
void MissionBanners::Destroy() {
  if (_view) _view->Object().Destroy();
}
MissionBannerView& MissionBanners::View() {
  if (!_view)
    _view = &Instantiate<MissionBannerView>("Dialogs/MissionCenter/MissionCenterBanner",
                                            &DialogService::Instance().DialogContainer());
  return *_view;
}

void MissionBanners::OnProgress(const MissionEntry& mission, int index, int progress) {
  // The mission still holds the old progress. With goals 5 and 10, going from 3 to 12 adds two
  // banners, 3 to 5 and 5 to 10, each starting where the one before ended.
  int from = mission.Progress;
  for (int stage = 0; stage < MissionStageCount; ++stage) {
    const int goal = mission.Goals[size_t(stage)];
    if (mission.Progress >= goal || progress < goal) continue;
    Add({mission.Type, stage, from, goal}, index);
    from = goal;
  }
}
void MissionBanners::Add(const MissionBanner& banner, int index) {
  constexpr int perStage = 1000;
  // The lowest number comes first, so lower stages go before higher ones, and within a stage the
  // index decides. Index 7 at stage 0 gives 7 and precedes index 2 at stage 1 with 1002. This
  // needs indexes below 1000.
  Waiting waiting{.Banner = banner, .When = Moment::AtHome, .Priority = index + banner.Stage * perStage};
  switch (banner.Type) {
    case MissionType::ReachSpaceTripStage:
      waiting.When = Moment::AtSpaceTripStage;
      waiting.CanBeOverDialog = true;
      waiting.IsDue = false;
      break;
    case MissionType::WinDiviVoriStage:
      waiting.When = Moment::InDuckRace;
      waiting.CanBeOverDialog = true;
      break;
    case MissionType::WinRiriDudaStage:
      waiting.When = Moment::Anytime;
      waiting.CanBeOverDialog = true;
      break;
    case MissionType::EarnCoins:
      // Coins earned at home can be shown right there; others wait for their turn in the home
      // flow.
      if (IsAtHome()) waiting.When = Moment::Anytime;
      break;
    default:
      break;
  }
  if (waiting.When == Moment::Anytime) waiting.Priority = 0;  // shown in the order in which they happened
  _waiting.push_back(waiting);
  if (waiting.When == Moment::AtHome)
    MissionCenterFlowTasks::RegisterBanners({this, [this] { TryShow(Moment::AtHome); }});
}
void MissionBanners::Clear(Moment when) {
  std::erase_if(_waiting, [when](const Waiting& each) { return each.When == when; });
}
// Banners for Anytime and InDuckRace stay in the queue.
void MissionBanners::ClearStale() {
  if (_view) _view->Hide();
  Clear(Moment::AtHome);
  Clear(Moment::AtSpaceTripStage);
}

void MissionBanners::OnDialogShown() {
  if (_view && !_isOverDialog) _view->Hide();
  // A dialog at home drops the banners that wait for the home flow. One opened elsewhere leaves
  // them for the return.
  if (IsAtHome()) Clear(Moment::AtHome);
  TryShow(Moment::InDuckRace);
}

void MissionBanners::TryShow(Moment when) {
  // The check for an empty list also guards the iterator that is dereferenced below.
  if (_waiting.empty() || !IsAtHome() || (_view && _view->IsShown())) return;
  if (when == Moment::Anytime && AreCoinsFlying()) return;
  const auto canCome = [&](const Waiting& each) {
    return each.When == when && each.IsDue && (each.CanBeOverDialog || !IsDialogOpen()) &&
           (when != Moment::InDuckRace || IsDuckRaceOpen());
  };
  // False sorts before true, so a banner that can come beats one that can't, whatever their
  // priorities. Among equals min_element returns the first, which keeps Anytime banners, all with
  // priority 0, in order of arrival. If none can come, the minimum is an unfit one, hence the
  // check after it.
  const auto first = std::ranges::min_element(
      _waiting, {}, [&](const Waiting& each) { return std::pair(!canCome(each), each.Priority); });
  if (!canCome(*first)) return;
  // Copied because erasing ends the iterator. The banner leaves the queue before the tutorial
  // check, so one refused there is dropped and not tried again.
  const Waiting next = *first;
  _waiting.erase(first);
  if (!MissionCenterEventService::Instance().CanShowProgressBanner())
    return LogManager::LogWarning(LogTag::MissionCenter,
                                  "Tried to show banner for {0} but Mission Center tutorial is not shown yet.",
                                  int(next.Banner.Type));
  // OnDialogShown reads this to decide whether a new dialog hides the banner.
  _isOverDialog = next.CanBeOverDialog;
  View().Show(next.Banner, {this, [this, when] { TryShow(when); }});
}
}  // namespace game
