#include "levels/dialogs/CoinRewardTag.h"

#include <LevelData.pb.h>

#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/DialogSlots.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"

namespace game {
COMPONENT(CoinRewardTag);

// As PackJourneyService and LevelDifficultyRewardService pay them.
static int CoinsOfNextLevel() {
  const int level = InventoryService::Instance().CurrentLevel();
  const auto& journey = PackJourneyService::Instance();
  if (journey.ShouldShowLevelItemPackTutorialLevel(level)) return journey.GetPackLevelCoinAmount();
  const LevelData* data = LevelDataService::Instance().LevelData();
  const int tries = UserPropertiesDao::Instance().TryCount();
  return data
             ? LevelDifficultyCoinAbService::Instance().GetDifficultyCoinAmount(data->difficulty(), level, tries).Amount
             : 0;
}
static const Listed<PrelevelTag> Tag{
    {PrelevelTag::Place::Coin, []() -> const char* { return CoinsOfNextLevel() > 0 ? "Dialogs/CoinTag" : nullptr; }}};

void CoinRewardTag::Created() {
  _amount->SetText(std::to_string(CoinsOfNextLevel()));
}
}  // namespace game
