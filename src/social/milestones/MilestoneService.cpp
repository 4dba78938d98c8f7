/*
 * Checks the level reached after each win and gives what belongs to it. Rewards are claimed and
 * the frame is reported to ProfileService at once; the registered task only shows them later, so
 * nothing is lost if it never runs.
 */
#include "social/milestones/MilestoneService.h"

#include <algorithm>
#include <iterator>

#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "social/milestones/MilestoneClaimFlowTask.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileService.h"

namespace game {
using enum InventoryType;

void MilestoneService::OnLevelWon(int) {
  constexpr int levelsBetweenRewards = 1000;
  const int level = InventoryService::Instance().CurrentLevel();
  // 0 % 1000 is 0 as well, so level 0 would otherwise bring the big reward.
  if (level == 0) return;
  const auto* const frame = std::ranges::find(MilestoneFrames, level, &FrameDatum::UnlockLevel);
  const bool hasFrame = frame != std::end(MilestoneFrames);
  std::vector<RewardData> rewards;
  if (level % levelsBetweenRewards == 0) {
    rewards = {{Coin, 100},        {UnlimitedLife, 3600}, {LightningBooster, 1}, {TimeBooster, 1},
               {MagnetBooster, 1}, {UndoBooster, 1},      {ShuffleBooster, 1},   {FreezeBooster, 1}};
    // No mark is needed: the new level is stored in the same write.
    ClaimService::Instance().ClaimRewards(rewards, [] {},
                                          {.Reason = ClaimReason{"MileStoneClaim", 0}, .IsSeenArriving = true});
  }
  if (hasFrame) ProfileService::Instance().OnFrameClaimed();
  // The rewards are moved only now, after the claim has used them. At level 3000 the list is
  // filled; at a level with just a frame it is empty and the task gets the frame's id alone.
  if (hasFrame || !rewards.empty())
    std::make_shared<MilestoneClaimFlowTask>(std::move(rewards), hasFrame ? frame->Id : 0)->Register();
}
}  // namespace game
