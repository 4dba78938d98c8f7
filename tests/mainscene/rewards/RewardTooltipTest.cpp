#include "mainscene/rewards/RewardTooltip.h"

#include <gmock/gmock.h>

#include "mainscene/rewards/EventStageChestReward.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
using enum InventoryType;

TEST(RewardTooltip, ListsEachThingOnceInRows) {
  HeadlessGame game({.Level = 2});
  const std::vector<RewardData> rewards{{Coin, 5}, {UndoBooster, 1}, {Coin, 7}, {Life, 1}, {FreezeBooster, 1}};
  auto& tooltip = RewardTooltip::InitializeRewardTooltip({.Parent = &game.Root(), .TargetPoint = {}}, rewards);
  std::vector<int> amounts;
  std::map<float, int, std::greater<>> rows;
  for (const auto* display : tooltip.Object().GetAllInTree<RewardDisplay>()) {
    amounts.push_back(display->Reward().Amount);
    ++rows[display->Object().LocalPosition().y];
  }
  EXPECT_THAT(amounts, testing::ElementsAre(12, 1, 1, 1));
  EXPECT_THAT(rows, testing::ElementsAre(testing::Pair(testing::_, 2), testing::Pair(testing::_, 2)));
}

TEST(RewardTooltip, AChestTellsWhatIsInIt) {
  HeadlessGame game({.Level = 2, .Files = {{"Protoforms/Chest.json", R"({"name": "Chest", "sorting": "Dialog",
    "components": {"EventStageChestReward": {"InfoButton": "Info"}},
    "children": [{"name": "Info", "use": "Kit/RoundBlue"}]})"}}});
  auto& chest = Instantiate<EventStageChestReward>("Chest", &game.Root());
  chest.Initialize({{Coin, 5}, {UndoBooster, 1}}, Direction::Up);
  game.Tap(*chest.Object().Find("Info"));
  EXPECT_EQ(chest.Object().GetAllInTree<RewardDisplay>().size(), 2);
}
}  // namespace
}  // namespace game
