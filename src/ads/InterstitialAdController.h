#pragma once
#include <limits>
#include <optional>

#include "ads/AdDynamicBidFloorController.h"
#include "engine/core/Event.h"
#include "engine/core/Routines.h"
#include "player/GameLogicCallbackService.h"

namespace game {
enum class AdResult;

// Keeps an ad ready, shows it, and counts what decides when the next one may come. The ad library may fail, be late or
// stay silent at every step; the game goes on all the same.
class InterstitialAdController final : public RoutineOwner, public IGameLogicListener {
 public:
  explicit InterstitialAdController(AdUnit unit);
  const AdUnit& Unit() const { return _unit; }

  // Whether enough has been played since the last ad. The log says what is missing.
  bool CanShowAd(const AdData& pacing) const;
  // The ad that is ready, or null.
  const InterstitialAd* Ad() const { return _ad ? &*_ad : nullptr; }
  // `onOver` is called exactly once, whatever the library does. There must be an ad.
  void ShowAd(Callback<AdResult> onOver);

  // Does nothing if an ad is ready or on its way. When all tries have failed, the next call begins anew.
  void StartLoadNewInterstitialAdFlow();
  void SetConfig(const std::optional<AdRequestConfig>& config) { _bidFloor.SetConfig(config); }
  void OnUserChange() { _bidFloor.Reset(); }

  enum class LoadState { NotInitialized, AdReady, Loading, WaitingRetry, Idle };
  LoadState GetLoadState() const;
  int RetryCount() const { return _retryCount; }
  const AdDynamicBidFloorController& BidFloor() const { return _bidFloor; }
  // What the library was asked for last; empty if any price does.
  const std::string& SentBidFloor() const { return _sentBidFloor; }

  void OnLevelStart() override { ++_tries; }
  void OnLevelWon(int) override { ++_wins; }

 private:
  Routine LoadAds();
  Routine LoadAd();
  void OnLoaded(const AdMediation::Ad& ad);
  void OnLoadFailed(const AdMediation::Failure& failure);

  Routine WaitForAnswer();
  void ListenToShownAd();
  void OnShowEnded(AdResult result);
  void GoOn(AdResult result);

  const AdUnit _unit;
  AdDynamicBidFloorController _bidFloor;
  std::string _sentBidFloor;
  std::optional<InterstitialAd> _ad, _shownAd;

  RoutineHandle _loading, _waiting;
  bool _isRequested = false;  // the library has not answered yet
  double _requestTime = 0;
  int _retryCount = 0;  // since loading began
  AdRequestStepData _requestStep;

  Callback<AdResult> _onOver;
  double _lastShownAdTime = -std::numeric_limits<double>::infinity();  // in real seconds
  int _wins = 0, _tries = 0;                                           // since the last call of ShowAd
  std::vector<Subscription> _library;
};
}  // namespace game
