/*
 * Finds the card pack that belongs to the difficulty of the crate shown last, and after a won
 * level registers its claim among the sorted ones.
 */
#include "collection/packs/HomePageCrateRewardService.h"

#include "collection/season/CollectionService.h"
#include "foundation/app/ApplicationStateService.h"
#include "player/ClaimService.h"
#include "player/LevelWonClaimSortService.h"

namespace game {
RewardData HomePageCrateRewardService::PackInCrate() {
  const auto& crate = ApplicationStateService::Instance().LastShownCrateData;
  return crate ? CollectionService::Instance().TryGetCrateReward(crate->Difficulty) : RewardData();
}
void HomePageCrateRewardService::OnLevelWon(int) {
  const RewardData pack = PackInCrate();
  if (pack.IsNothing()) return;
  // The pack is captured by value, because the operation may run after this call has returned.
  LevelWonClaimSortService::Instance().RegisterClaimOperation(LevelWonClaimSortOrder::HomeCrate, [pack] {
    ClaimService::Instance().ClaimReward(pack, [] {}, {.Reason = ClaimReason{Claim}});
  });
}
}  // namespace game
