#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
enum class AdResult { Success, Fail };

// Shows an ad over the whole screen between two levels, to players who get any, and not too often.
class AdService final : public Service<AdService, ServiceScopeType::ApplicationScope> {
 public:
  // False where no ad comes. Otherwise `onOver` is called exactly once, whatever becomes of the ad. `trigger` tells the
  // statistics where it comes: "try_again", "level_win" or "level_fail".
  bool TryShowInterstitialAd(const std::string& trigger, const Callback<AdResult>& onOver);

  // For the offer to play without ads: whether the player gets ads, and whether he will after the next start.
  bool CanShowAdForUser() const;
  bool UserEligibleToShowOfferButSdkNotInitialized() const;

  // An ad was asked for and comes. Then: who gets ads may have changed.
  Event<> OnAdShown, OnAdDataUpdated;
};
}  // namespace game
