#pragma once
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "foundation/tasks/Task.h"
#include "player/ClaimService.h"

namespace game {
class RewardDialogBase;

// What is shown to the player. The rewards were granted before.
struct RewardFlow {
  std::vector<RewardData> Rewards;
  // The ClaimReasonType of their claim, under which CardPacks keeps what came out of their card packs.
  std::string Claim = {};
  // Called when all rewards have been counted, but not if the home screen closes before.
  Callback<> OnClaimed = {};
  // Makes the counters wait for these rewards from now on, because nobody saw the counters when the rewards were
  // granted. Claims on the home screen set ClaimRules::IsSeenArriving instead.
  bool ShouldAddDelayedRewards = false;
  // Shows the dialog above another one, which stays. The rewards only shrink away then.
  bool IsOverlay = false;
  // Celebrates the sets that the card packs have completed. Code that shows several dialogs one after another does so
  // itself, once, after the last one.
  bool HasCelebrations = true;
};

// Shows the player what he has won, waits for his tap, and lets it fly to where it is counted:
//   GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = rewards});
// To show more in the dialog, make and fill it first, and pass it before it is shown.
class GenericRewardFlowController {
 public:
  static Task Start(const std::string& dialogPath, RewardFlow flow);
  static Task Start(RewardDialogBase& dialog, RewardFlow flow);
};
}  // namespace game
