/*
 * Lays out plain frames in a grid 100 wide and checks the places and heights that result. The
 * tests add views or nested boxes by id, then ask the grid for an entry's place or for its own
 * height, with no frame run in between. Rows, priorities, percentages, margins and padding are
 * each checked by arithmetic on small sizes.
 */
#include "ui/scroll/GridScrollContent.h"

#include <gtest/gtest.h>

#include "tests/support/World.h"

namespace game {
using enum HorizontalAlignment;

namespace {
struct GridTest : testing::Test {
  // A view of that size in a box of the grid.
  void Add(const std::string& id, Vec2 size, const GridStylingBehavior& style = {}, const std::string& parent = {},
           int priority = 0) {
    auto& view = SceneObject::Create(id).Add<RectFrame>();
    view.SetSize(size);
    Grid.AddChild(id, &view, style, parent, priority);
  }
  // x counts from the middle of the grid, y from its upper edge.
  Vec2 PlaceOf(const std::string& id) const { return Grid.GetLocalPositionOfEntry(id); }

  World Game{{{"Protoforms/Grid.json", R"({"name": "Grid", "size": [100, 50],
      "components": {"GridScrollContent": {"ContentRect": ""}}})"}}};
  // Game has to be declared before Grid: members are initialised in this order, and Grid is made
  // from the file that Game supplies.
  GridScrollContent& Grid = Instantiate<GridScrollContent>("Grid");
};

TEST_F(GridTest, ARowThatIsFullGoesOnBelow) {
  for (const char* id : {"a", "b", "c"}) Add(id, {30, 10});
  // Three views take 90 of 100, and the 10 left over is spread around them: -50 + 10/6 + 15 =
  // -33.33.
  EXPECT_NEAR(PlaceOf("a").x, -33.33f, 0.01f);
  EXPECT_NEAR(PlaceOf("b").x, 0, 0.01f);
  EXPECT_FLOAT_EQ(PlaceOf("c").y, -5);
  Add("d", {30, 20});
  EXPECT_NEAR(PlaceOf("d").x, 0, 0.01f);
  // The first row is 10 high and d is 20, so its middle lies at -(10 + 20/2) = -20.
  EXPECT_FLOAT_EQ(PlaceOf("d").y, -20);
  EXPECT_FLOAT_EQ(Grid.GetHeight(), 30);
  Add("first", {120, 5}, {}, {}, -1);
  EXPECT_FLOAT_EQ(PlaceOf("first").y, -2.5f) << "too wide, it has a row for itself";
  EXPECT_FLOAT_EQ(PlaceOf("a").y, -10);
  Grid.RemoveAllChildren();
  EXPECT_FLOAT_EQ(Grid.GetHeight(), 0);
  EXPECT_TRUE(Game.Root().GetInTree<GridScrollContent>()->Object().Find("a")) << "views stay";
}

TEST_F(GridTest, BoxesHoldBoxes) {
  Grid.AddChild("group", nullptr, {.WidthPercentage = 60, .MarginX = 10, .HorizontalAlignment = AlignToStart});
  EXPECT_FLOAT_EQ(Grid.GetHeight(), 0);
  for (const char* id : {"a", "b", "c"}) Add(id, {1, 8}, {.WidthPercentage = 50, .PaddingY = 1}, "group");
  // The margins go first, then the percentage: (100 - 2 * 10) * 60% = 48. Half of that is 24, so
  // a's middle is at -24 + 12 = -12.
  EXPECT_FLOAT_EQ(PlaceOf("a").x, -12) << "the group is 48 wide";
  EXPECT_FLOAT_EQ(PlaceOf("b").x, 12);
  EXPECT_FLOAT_EQ(PlaceOf("c").x, -12);
  // The padding counts above and below, which makes a row 8 + 2 * 1 = 10 high and puts the middle
  // of the second at -15.
  EXPECT_FLOAT_EQ(PlaceOf("c").y, -15);
  EXPECT_FLOAT_EQ(Grid.GetHeight(), 20) << "also after it was measured several times";
  Grid.SetStylingBehavior("group", {.Width = 100, .HorizontalAlignment = NoGapEquallySpaced});
  EXPECT_FLOAT_EQ(PlaceOf("a").x, -25);
  EXPECT_FLOAT_EQ(PlaceOf("c").x, 0);
}
TEST_F(GridTest, AViewDoesNotGrowWithEachGridThatHoldsIt) {
  auto& card = SceneObject::Create("card").Add<RectFrame>();
  card.SetSize({10, 4});
  for (int round = 0; round < 3; ++round) {
    Grid.AddChild("card", &card, {.PaddingY = 1});
    // 4 + 2 * 1 = 6 in each round. Were the padding written into the view's own size, the second
    // round would give 8.
    EXPECT_FLOAT_EQ(Grid.GetHeight(), 6) << round;
    Grid.RemoveAllChildren();
  }
}
}  // namespace
}  // namespace game
