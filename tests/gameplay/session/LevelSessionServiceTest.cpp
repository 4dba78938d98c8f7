#include "gameplay/session/LevelSessionService.h"

#include <gtest/gtest.h>

#include "foundation/texts/TimeUtils.h"
#include "gameplay/session/GameManager.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
// Level 14 needs three snails, whose data is damaged.
TEST(LevelSession, CostsNothingWhenItsLevelCannotBeBuiltAndAnotherLevelFollows) {
  HeadlessGame game({.Level = 14, .Files = {{"ItemData/Snail.json", "{"}}});
  auto& scenes = SceneManager::Instance();
  const auto lightnings = [] { return InventoryService::Instance().GetItemAmount(InventoryType::LightningBooster); };
  const auto play = [&] {
    PrelevelBoosterService::Instance().SetBoostersForNextSession(false, true);
    ASSERT_TRUE(LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel));
  };
  InventoryService::Instance().SetItemAmount(InventoryType::LightningBooster, 3);
  InventoryService::Instance().SetItemAmount(InventoryType::LastLifeUsedTime, TimeUtils::CurrentUtcTimeInSeconds());
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 3);

  game.ExpectError("Snail");
  for (int i = 0; i < 3; ++i) game.ExpectError("nothing at ItemData/Snail");
  game.ExpectError("Can't create level");
  bool hasBegunAnew = false;
  const auto initialized = scenes.OnGameInitialized.Subscribe({&game.Root(), [&] { hasBegunAnew = true; }});
  play();
  game.RunUntil([&] { return hasBegunAnew; });
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(GameManager::Find());
  EXPECT_EQ(lightnings(), 3);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 3);

  play();
  game.RunUntilSceneIsOpen();
  ASSERT_TRUE(GameManager::Find());
  EXPECT_EQ(GameManager::Instance().State(), GameState::Playing);
  EXPECT_EQ(lightnings(), 2);
}

// There are more things than the pool has to spare, so that the next try gets used ones.
TEST(LevelSession, HeapsUpThingsWithShadowsAlsoWhenItIsTriedAgain) {
  LevelGame game(12, {.Goals = {{'h', 3}}, .Others = {{'a', 3}, {'b', 9}}});
  game.TapAll("aaa");
  game.Run(3);
  LevelStartUtils::TryPlayLevel(ShownFromType::LevelRetry);
  game.Run(2);
  for (const MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1))
    EXPECT_TRUE(item->Object().GetInTree<MeshRenderer>()->CastsShadow()) << item->Object().Path();
}
}  // namespace
}  // namespace game
