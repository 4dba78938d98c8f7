#include "collection/packs/HomePageCrateRewardService.h"

#include "collection/season/CollectionService.h"
#include "foundation/app/ApplicationStateService.h"
#include "player/ClaimService.h"
#include "player/LevelWonClaimSortService.h"

namespace game {
void HomePageCrateRewardService::OnLevelWon(int) {
  const auto& crate = ApplicationStateService::Instance().LastShownCrateData;
  const RewardData pack = crate ? CollectionService::Instance().TryGetCrateReward(crate->Difficulty) : RewardData();
  if (pack.IsNothing()) return;
  LevelWonClaimSortService::Instance().RegisterClaimOperation(LevelWonClaimSortOrder::HomeCrate, [pack] {
    ClaimService::Instance().ClaimReward(pack, [] {}, {.Reason = ClaimReason{Claim}});
  });
}
}  // namespace game
