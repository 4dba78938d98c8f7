/*
 * Drives a vertical list with a finger and from code, and checks how far its content moves, when a
 * scroll counts as finished and how rows close up. The content's y tells the place: 3 at the
 * start, half the window's height, and 20 - 3 = 17 at the end of ten rows. Most tests use a
 * clamped list, which stops dead at its ends, and a second fixture swaps in an elastic one.
 * Movement takes frames, so the tests let the game run before they measure a throw or an animated
 * scroll.
 */
#include "ui/scroll/VerticalScrollableArea.h"

#include <gtest/gtest.h>

#include "mainscene/MenuInputService.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"

namespace game {
namespace {
// A window six units high over ten rows of two units, in the middle of the home screen.
std::string ListTemplate(const std::string& movement) {
  return R"({"name": "List", "sorting": "UI", "components": {"BoxCollider": {"Size": [6, 6, 0]},
    "VerticalScrollableArea": {"Content": "Rows", "BoxCollider": "", "MovementType": ")" +
         movement + R"("}},
  "children": [{"name": "Rows", "components": {"VerticalDefaultScrollContent": {}}}]})";
}

struct ScrollTest : testing::Test {
  explicit ScrollTest(const std::string& movement = "Clamped")
      : Game({.Level = 2, .Files = {{"Protoforms/List.json", ListTemplate(movement)}}}) {
    for (int i = 0; i < 10; ++i) {
      auto& row = SceneObject::Create("Row", &Content.Object()).Add<RectFrame>();
      row.SetSize({6, 2});
      Content.AddChild(row);
    }
    Finished = List.OnScrollFinished.Subscribe({&List, [this] { ++Ends; }});
    Game.Frame();
    // Whatever the first frame reported while the list settled does not count for the tests.
    Ends = 0;
  }
  // Row i has its middle at -1 - 2 * i, for example row 3 at -7. The rows are taken in the order
  // of the list, so this also holds after some have gone or come.
  void ExpectRowsInPlace() {
    for (int i = 0; i < Content.ChildCount(); ++i)
      EXPECT_NEAR(Content.GetEntriesRectFrame()[size_t(i)]->Object().LocalPosition().y, -1 - 2 * i, 0.001f) << i;
  }
  float Place() { return Content.Object().LocalPosition().y; }

  HeadlessGame Game;
  const Finger Touch{Game};
  VerticalScrollableArea& List = Instantiate<VerticalScrollableArea>("List");
  VerticalDefaultScrollContent& Content = *List.Object().Find("Rows")->Get<VerticalDefaultScrollContent>();
  int Ends = 0;
  // Declared last and so destroyed first: the subscription ends before the counter and the list
  // that its callback uses.
  Subscription Finished;
};
struct ElasticScrollTest : ScrollTest {
  ElasticScrollTest() : ScrollTest("Elastic") {}
};

TEST_F(ScrollTest, TheContentFollowsTheFingerBetweenItsEnds) {
  EXPECT_FLOAT_EQ(Place(), 3) << "the first row stands at the upper edge";
  Touch.Drag({0, -2}, {0, 0.2f}, 1);
  EXPECT_FLOAT_EQ(Place(), 3) << "too short for a drag";
  Touch(TouchPhase::Moved, {0, 0});
  // The finger is 2 above where it went down, and the content has moved by all of it, including
  // the 0.2 that did not yet count as a drag.
  EXPECT_NEAR(Place(), 5, 0.01f);
  Touch(TouchPhase::Moved, {0, -20});
  EXPECT_FLOAT_EQ(Place(), 3);
  Touch(TouchPhase::Ended, {0, -20});
  List.ScrollContentToBottom();
  EXPECT_FLOAT_EQ(Place(), 17);
  EXPECT_TRUE(Content.IsLastEntryInsideScrollableArea());
}

TEST_F(ScrollTest, AFingertipThatSettlesIsNoDrag) {
  Touch.Drag({0, 0}, {0, 0.33f}, 1);
  // Up to 0.4 from where it went down, and back again, the finger starts no scroll. At 0.6 it
  // does, and the content then catches up on the whole way: 3 + 0.6.
  for (const float trembles : {0.4f, 0.f}) {
    Touch(TouchPhase::Moved, {0, trembles});
    EXPECT_FALSE(List.ScrollStarted());
  }
  Touch(TouchPhase::Moved, {0, 0.6f});
  EXPECT_NEAR(Place(), 3.6f, 0.01f) << "nothing of a slow drag is lost";
}

TEST_F(ScrollTest, AFlickThrowsUnlessTheFingerHasRested) {
  Touch.Drag({0, -2}, {0, 0.6f}, 5);
  Touch(TouchPhase::Ended, {0, 1});
  const float released = Place();
  Game.Run(0.5);
  // The finger let go while still moving, so the list runs on by itself. The scroll is not
  // finished as long as it does.
  EXPECT_GT(Place(), released + 1);
  EXPECT_EQ(Ends, 0);
  Touch(TouchPhase::Began, {0, 0});
  const float stopped = Place();
  Game.Run(0.5);
  EXPECT_FLOAT_EQ(Place(), stopped) << "a finger stops it";
  Touch(TouchPhase::Ended, {0, 0});

  List.ScrollContentToStart();
  Ends = 0;
  Touch.Drag({0, -2}, {0, 0.6f}, 5);
  // The finger stays down without moving, long enough for its speed to be forgotten.
  Game.Run(0.2);
  const float rested = Place();
  Touch(TouchPhase::Ended, {0, 1});
  Game.Run(0.5);
  EXPECT_FLOAT_EQ(Place(), rested);
  EXPECT_EQ(Ends, 1);
}

TEST_F(ScrollTest, AThrowGoesAsFarOnAFastScreen) {
  // Returns where a throw comes to rest when frames last as long as given. It feeds the input
  // itself, because each touch must be followed by a frame of that length.
  const auto fling = [this](double frame) {
    List.ScrollContentToStart();
    const auto finger = [&](TouchPhase phase, double y) {
      Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen({0, y, 0}));
      Game.Frame(frame);
    };
    finger(TouchPhase::Began, -2);
    // A tenth of a second at 30 units a second, in 6 frames or in 12, so both flings cover 3 units
    // and end at 1. The count is rounded, as a quotient just below a whole number would otherwise
    // lose a frame.
    for (int i = 1; i <= int(std::lround(0.1 / frame)); ++i) finger(TouchPhase::Moved, -2 + 30 * frame * i);
    finger(TouchPhase::Ended, 1);
    Game.Run(4);
    return Place();
  };
  const float usual = fling(1.0 / 60);
  // The finger alone brings the list to 3 + 3 = 6, so the rest must come from the throw.
  EXPECT_GT(usual, 8);
  EXPECT_NEAR(fling(1.0 / 120), usual, 0.5f);
}

TEST_F(ScrollTest, ATouchThatIsTakenAwayLetsGo) {
  Touch.Drag({0, -2}, {0, 0.6f}, 3);
  EXPECT_TRUE(List.ScrollStarted());
  Touch(TouchPhase::Cancelled, {0, 0});
  EXPECT_FALSE(List.ScrollStarted());
}

TEST_F(ScrollTest, RowsCloseUpWhenOneGoes) {
  List.ScrollContentToBottom();
  RectFrame& third = *Content.GetEntriesRectFrame()[2];
  int told = 0;
  Content.RemoveChild(third, true, {&Content, [&] { ++told; }});
  // The row's object goes while the others are still closing up, so the list must not need it
  // after RemoveChild.
  third.Object().Destroy();
  Game.Run(1.1);
  EXPECT_EQ(told, 1);
  ExpectRowsInPlace();
  EXPECT_FLOAT_EQ(Content.GetHeight(), 18);
  // Nine rows are 18 high, which moves the end from 17 to 18 - 3 = 15.
  EXPECT_NEAR(Place(), 15, 0.01f) << "the list stands at its new end";
}

TEST_F(ScrollTest, NoRowInSightLiesOnAnotherWhileTheyCloseUp) {
  // The content is 1 above its start, so the window shows depths 1 to 7 and the row from 6 to 8 is
  // half in sight.
  List.ScrollContentToPositionImmediate(4);
  Content.RemoveChild(*Content.GetEntriesRectFrame()[0], true);
  Game.Frame();
  const auto place = [this](size_t row) { return Content.GetEntriesRectFrame()[row]->Object().LocalPosition().y; };
  // Were the row below to jump to its new place while this one still slides, both would have their
  // middle at -7 and the distance would be about 0 and not 2.
  EXPECT_NEAR(place(2) - place(3), 2, 0.5f) << "half of the third one is in sight";
}

TEST_F(ScrollTest, RowsCloseUpWhenTwoGoAtOnce) {
  // Index 0 is right both times, as the second row is the first once the other is removed.
  for (int i = 0; i < 2; ++i) Content.RemoveChild(*Content.GetEntriesRectFrame()[0], true);
  Game.Run(1);
  ExpectRowsInPlace();
  Content.RemoveAllChildren();
  // Here an empty list has no last entry that could be inside.
  EXPECT_FALSE(Content.IsLastEntryInsideScrollableArea());
}

TEST_F(ScrollTest, RowsComeWhileOthersCloseUp) {
  const auto row = [this]() -> RectFrame& {
    auto& made = SceneObject::Create("Row", &Content.Object()).Add<RectFrame>();
    made.SetSize({6, 2});
    return made;
  };
  // The next row is added before a frame has passed, so the slide must take in a list that changes
  // under it. The second half does the same with a replaced row.
  Content.RemoveChild(*Content.GetEntriesRectFrame()[0], true);
  Content.AddChild(row(), 0);
  Game.Run(1);
  ExpectRowsInPlace();
  Content.RemoveChild(*Content.GetEntriesRectFrame()[0], true);
  Content.ReplaceChild(*Content.GetEntriesRectFrame()[1], row());
  Game.Run(1);
  ExpectRowsInPlace();
}

TEST_F(ScrollTest, AListThatWasLockedBeginsWhereTheFingerIs) {
  LockHold hold = MenuInputService::Instance().HoldInput();
  Touch.Drag({0, -2}, {0, 1}, 3);
  hold.Release();
  Touch(TouchPhase::Moved, {0, 1.1f});
  EXPECT_FLOAT_EQ(Place(), 3);
  Touch(TouchPhase::Moved, {0, 2});
  // Counted from 1, where the finger stood when the lock was released, and not from -2, where it
  // went down, which would give 7. The step to 1.1 was too short for a drag.
  EXPECT_NEAR(Place(), 4, 0.01f);
}

TEST_F(ScrollTest, CodeScrollsToEntriesAndNoFurtherThanTheEnds) {
  List.ScrollContentToEntry(0.5f, 4);
  Game.Run(1);
  // Entry 4 has its middle at -9, so the content at 9 brings it to the middle of the window.
  EXPECT_FLOAT_EQ(Place(), 9);
  int told = 0;
  List.ScrollContentToPosition(0.5f, 100, Ease::OutQuad, {&List, [&] { ++told; }});
  Game.Run(1);
  EXPECT_FLOAT_EQ(Place(), 17);
  // The scroll is cut short at 17 and never reaches 100, so its own callback stays silent.
  // OnScrollFinished still counts it, as it does the scroll before.
  EXPECT_EQ(told, 0);
  EXPECT_EQ(Ends, 2);
}

TEST_F(ElasticScrollTest, BeyondAnEndTheListIsHeldBackAndReturns) {
  Touch.Drag({0, 2}, {0, -0.5f}, 8);
  // The finger goes 0.5 * 8 = 4 down from the start, where a list that followed fully would stand
  // at 3 - 4 = -1.
  EXPECT_LT(Place(), 2.5f);
  EXPECT_GT(Place(), -1) << "it does not follow all the way";
  Touch(TouchPhase::Ended, {0, -2});
  Game.Run(1.1);
  EXPECT_NEAR(Place(), 3, 0.01f);
  EXPECT_EQ(Ends, 1);
}

TEST_F(ElasticScrollTest, ATapThatMovesTheListDoesNotHoldItAtItsEnd) {
  Touch(TouchPhase::Began, {0, 0});
  List.ScrollContentToSide(0.5f, false);  // as a button over the list does
  // The release comes while the scroll from code is under way and must not pull the list back to
  // the end it is leaving.
  Touch(TouchPhase::Ended, {0, 0});
  Game.Run(2);
  EXPECT_FLOAT_EQ(Place(), 17);
}
}  // namespace
}  // namespace game
