#include "events/spacetrip/SpaceTripRewards.h"

#include <AudioTags.h>

#include "collection/sets/Celebrations.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/ConversionDialogBase.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// Shows what the leftover balls were turned into.
class SpaceTripBallConversionDialog final : public ConversionDialogBase {
  void InitializeTexts() override {
    const bool isTripOver = SpaceTripEventService::Instance().IsAllStepsCompleted();
    _finishedText->SetText(FastLocalize::Get(isTripOver ? "completed_all_stages" : "try_complete_next_time"));
    _infoText->SetText(FastLocalize::Get("space_ball_convert"));
  }
};
COMPONENT(SpaceTripBallConversionDialog);

void ShowBallConversion() {
  auto conversion = SpaceTripEventService::Instance().TakeConversion();
  if (conversion.Reward.IsNothing()) return;
  conversion.Hold.HandOver();  // to the dialog, which lets the reward fly
  DialogService::Instance().OpenDialog<SpaceTripBallConversionDialog>(
      "Dialogs/SpaceTrip/SpaceTripBallConversionDialog", RewardData{InventoryType::SpaceTripBall, conversion.Balls},
      conversion.Reward, Callback<>([] { Celebrations::ShowPacksOf(SpaceTripEventService::ConversionClaim); }));
}
}  // namespace

void SpaceTripRewards::ShowSince(int step) {
  auto& event = SpaceTripEventService::Instance();
  std::vector<RewardData> rewards;
  for (; step < event.LastClaimedStep(); ++step) {
    const RewardData reward = event.GetStepReward(step);
    const bool isGrand = step + 1 == event.TotalStepCount() && reward.RewardType == InventoryType::Coin;
    // Balls were shown on the board already.
    if (reward.RewardType != InventoryType::SpaceTripBall && reward.RewardType != InventoryType::DoubleKey)
      rewards.push_back(isGrand ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
  }
  std::erase_if(rewards, [](const RewardData& reward) { return reward.IsNothing(); });
  if (rewards.empty()) return ShowBallConversion();
  AudioService::Instance().Play(AudioTag::Mine_Dash_Reward_Claim);
  const auto showConversion = [] { ShowBallConversion(); };
  GenericRewardFlowController::Start("Dialogs/SpaceTrip/SpaceTripRewardClaimDialog", {.Rewards = rewards,
                                                                                      .Claim = "SpaceTripRewardClaim",
                                                                                      .OnClaimed = showConversion,
                                                                                      .ShouldAddDelayedRewards = true});
}
}  // namespace game
