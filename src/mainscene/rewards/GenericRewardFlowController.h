#pragma once
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "foundation/tasks/Task.h"
#include "player/ClaimService.h"

namespace game {
class RewardDialogBase;

// What is shown, after it was granted.
struct RewardFlow {
  std::vector<RewardData> Rewards;
  // The ClaimReasonType of their claim, under which CardPacks keeps what came out of their card packs.
  std::string Claim = {};
  // When all has been counted. Never called where the home screen closes before.
  Callback<> OnClaimed = {};
  // The rewards were granted while nobody saw the counters: from now on these wait for them. Who claims on the home
  // screen says ClaimRules::IsSeenArriving instead.
  bool ShouldAddDelayedRewards = false;
  // Above another dialog, which stays: the rewards only shrink away.
  bool IsOverlay = false;
};

// Shows the player what he has won, waits for his tap, and lets it fly to where it is counted:
//   GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = rewards});
// A dialog that has more to say is made and filled first, and handed over before it is shown.
class GenericRewardFlowController {
 public:
  static Task Start(const std::string& dialogPath, RewardFlow flow);
  static Task Start(RewardDialogBase& dialog, RewardFlow flow);
};
}  // namespace game
