#include "levels/session/LevelDifficultyRewardService.h"

#include <LevelData.pb.h>

#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "levels/data/LevelDataService.h"
#include "levels/packs/PackJourneyService.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
// A level that introduces a pack has coins of its own.
void LevelDifficultyRewardService::OnLevelWon(int) {
  _grantedCoins = 0;
  const int wonLevel = InventoryService::Instance().CurrentLevel() - 1;
  const auto* level = LevelDataService::Instance().LevelData();
  if (!level || PackJourneyService::Instance().ShouldShowLevelItemPackTutorialLevel(wonLevel)) return;
  const int tries = UserService::Instance().WonLevelTryCount();
  _grantedCoins =
      LevelDifficultyCoinAbService::Instance().GetDifficultyCoinAmount(level->difficulty(), wonLevel, tries).Amount;
  if (_grantedCoins > 0)
    ClaimService::Instance().ClaimReward({InventoryType::Coin, _grantedCoins}, [] {},
                                         {.Reason = ClaimReason{"LevelDifficultyReward"}});
}
}  // namespace game
