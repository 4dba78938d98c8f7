/*
 * Moves a plain row and a carousel with a finger, by code and by waiting, and checks where their
 * content comes to rest. Both share one fixture, which fills a window 10 wide with four entries of
 * 5, so the content is 20 wide and half of it is out of sight. The row may stop anywhere between
 * its ends, while the carousel is expected to settle with an entry in the middle.
 */
#include "ui/scroll/HorizontalScrollableArea.h"

#include <gtest/gtest.h>

#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "ui/scroll/CenterAttractScrollableArea.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"

namespace game {
using enum TouchPhase;

namespace {
constexpr const char* RowTemplate = R"({"name": "Row", "components": {"BoxCollider": {"Size": [10, 4, 0]},
    "HorizontalLeftPivotedScrollableArea": {"Content": "Entries", "BoxCollider": ""}},
  "children": [{"name": "Entries", "components": {"HorizontalDefaultScrollContent": {}}}]})";
constexpr const char* CarouselTemplate = R"({"name": "Carousel", "use": "Kit/Carousel", "size": [10, 4]})";

// The members depend on each other in the order of their declaration: Game supplies the templates,
// Area is made from one of them, and Content is looked up inside Area.
struct HorizontalTest : testing::Test {
  explicit HorizontalTest(const char* path) : Area(Instantiate<HorizontalScrollableArea>(path)) {
    for (int i = 0; i < 4; ++i) {
      auto& entry = SceneObject::Create("Entry", &Content.Object()).Add<RectFrame>();
      entry.SetSize({5, 4});
      Content.AddChild(entry);
    }
    // Gives the area a frame with its entries before a test reads a place.
    Game.Frame();
  }
  float Place() const { return Content.Object().LocalPosition().x; }

  HeadlessGame Game{
      {.Level = 2, .Files = {{"Protoforms/Row.json", RowTemplate}, {"Protoforms/Carousel.json", CarouselTemplate}}}};
  const Finger Touch{Game};
  HorizontalScrollableArea& Area;
  HorizontalDefaultScrollContent& Content = *Area.Object().GetInTree<HorizontalDefaultScrollContent>();
};
struct RowTest : HorizontalTest {
  RowTest() : HorizontalTest("Row") {}
};
struct CarouselTest : HorizontalTest {
  CarouselTest() : HorizontalTest("Carousel") {}
  // The entry that stands in the middle, or -1 when none does.
  int Middle() const {
    for (int i = 0; i < 4; ++i)
      if (std::abs(Place() + Content.EntryPosition(i).x) < 0.01f) return i;
    return -1;
  }
};

TEST_F(RowTest, ARowGoesFromItsLeftEndToItsRightOne) {
  // The content's x is that of its left edge: -5 at the left end of the window, and 5 - 20 = -15
  // when its right edge meets the right end.
  EXPECT_FLOAT_EQ(Place(), -5);
  Touch.Drag({0, 0}, {-1, 0}, 4);
  EXPECT_NEAR(Place(), -9, 0.01f);
  Touch(Moved, {-30, 0});
  EXPECT_FLOAT_EQ(Place(), -15);
  Touch(Ended, {-30, 0});
  Area.ScrollContentToSide(0.5f, false);
  Game.Run(1);
  EXPECT_FLOAT_EQ(Place(), -5);
}

TEST_F(RowTest, AnEntryThatIsPressedKeepsItsPlaceWhenAnotherComes) {
  Content.Object().Children().front()->SetLocalScale(0.8f);
  auto& fifth = SceneObject::Create("Entry", &Content.Object()).Add<RectFrame>();
  fifth.SetSize({5, 4});
  Content.AddChild(fifth);
  // Four full widths and half of its own: 4 * 5 + 2.5. Counting the shrunken first entry as 4 wide
  // would give 21.5.
  EXPECT_FLOAT_EQ(Content.EntryPosition(4).x, 22.5f);
}

TEST_F(CarouselTest, ItComesToRestOnAnEntry) {
  EXPECT_EQ(Middle(), 0);
  struct Case {
    const char* What;
    Vec2 Step;
    int Steps, Entry;
  };
  // The cases run on one carousel, so each starts from the entry where the one before it ended.
  // The long flick covers 9 units, nearly two entries, yet may go on by one. The slow fingers
  // cover 0.03 * 60 = 1.8 and 0.05 * 60 = 3, less and more than half an entry.
  for (const auto& [what, step, steps, entry] : {Case{"a flick", {-0.3f, 0}, 5, 1},
                                                 {"a long flick goes one further only", {-0.9f, 0}, 10, 2},
                                                 {"a slow finger, not far", {0.03f, 0}, 60, 2},
                                                 {"a slow finger, far enough", {0.05f, 0}, 60, 1},
                                                 {"back", {0.3f, 0}, 5, 0},
                                                 {"there is none before the first", {0.3f, 0}, 5, 0}}) {
    Touch.Fling({0, 0}, step, steps);
    Game.Run(0.1);
    Touch.Fling({0, 0}, {0, 0}, 0);  // a tap on the way does not stop it between two
    Game.Run(1.1);
    EXPECT_EQ(Middle(), entry) << what;
  }
}

TEST_F(CarouselTest, LeftAloneItGoesToTheEndAndBack) {
  std::vector<int> seen;
  // The two seconds put the samples between the moves, which come once in each stretch of four
  // seconds that follows.
  Game.Run(2);
  for (int i = 0; i < 7; ++i) {
    Game.Run(4);
    seen.push_back(Middle());
  }
  EXPECT_EQ(seen, (std::vector<int>{1, 2, 3, 2, 1, 0, 1}));
}
}  // namespace
}  // namespace game
