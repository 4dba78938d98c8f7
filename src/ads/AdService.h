#pragma once
#include <memory>
#include <optional>
#include <string>

#include "analytics/Payload.h"
#include "foundation/containers/LockCounter.h"
#include "player/ControllerInjectorBase.h"

namespace game {
class AdConfigData;
class InterstitialAdController;
enum class AdResult { Success, Fail };

// Shows an ad over the whole screen between two levels, to players who get any, and not too often.
class AdService final : public ControllerInjectorBase<AdService, ServiceScopeType::ApplicationScope> {
 public:
  AdService();
  ~AdService() override;
  // Starts the ad library if the player gets ads. If he is to get some only later, they begin with the next start.
  void Initialize() override;

  // False if no ad comes. Otherwise `onOver` is called exactly once, whatever becomes of the ad, and until then no
  // scene opens. `trigger` tells the statistics where it comes: "try_again", "level_win" or "level_fail".
  bool TryShowInterstitialAd(const std::string& trigger, const Callback<AdResult>& onOver);

  // For the offer to play without ads: whether the player gets ads, and whether he will after the next start.
  bool CanShowAdForUser() const;
  bool UserEligibleToShowOfferButSdkNotInitialized() const;

  // Raised when an ad is about to open, and when the answer to who gets ads may have changed.
  Event<> OnAdShown, OnAdDataUpdated;

  // Why the player sees ads or not, with all that the next one depends on. The log has it whenever the home screen
  // opens.
  Payload GetDebugInfo() const;

  // Tells the ad networks what they may know of the player, as he and the law want it now.
  static void TellPrivacy();
  void OnMainSceneInitialize() override;

 private:
  void ListenToPlayer();
  void UpdateAdData();
  bool IsUserEligible() const;
  bool IsAllowedToPayer() const;
  void StartLibrary();
  void OnLibraryStarted();

  std::unique_ptr<AdConfigData> _config;  // null until the server has sent one
  bool _isUserEligible = false, _isLibraryStarting = false;
  std::unique_ptr<InterstitialAdController> _interstitials;  // null until the library has started
  LockHold _cover;
  std::vector<Subscription> _news, _playerNews;
};
}  // namespace game
