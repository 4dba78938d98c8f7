#include "engine/input/Input.h"

#include <gmock/gmock.h>

#include "tests/support/World.h"

using namespace engine;
using enum TouchPhase;

namespace {
struct Fed {
  int Finger;
  TouchPhase Phase;
};
struct Case {
  const char* Name;
  std::vector<std::vector<Fed>> Frames;           // what comes in before each frame
  std::vector<std::vector<std::string>> Touches;  // what each frame then tells
};

TEST(Input, TellsEachPhaseInAFrameOfItsOwn) {
  static const char* const names[] = {"began", "moved", "stationary", "ended", "cancelled"};
  for (const Case& c : std::vector<Case>{
           {"a tap between two frames", {{{1, Began}, {1, Ended}}, {}, {}}, {{"1 began"}, {"1 ended"}, {}}},
           {"two taps between two frames",
            {{{1, Began}, {1, Ended}, {1, Began}, {1, Ended}}, {}, {}, {}, {}},
            {{"1 began"}, {"1 ended"}, {"1 began"}, {"1 ended"}, {}}},
           {"the second finger becomes the first",
            {{{1, Began}, {2, Began}}, {{1, Ended}}, {{2, Moved}}},
            {{"1 began", "2 began"}, {"1 ended", "2 stationary"}, {"2 moved"}}},
           {"a third finger is not followed",
            {{{1, Began}, {2, Began}, {3, Began}}, {{3, Moved}, {3, Ended}}, {{1, Cancelled}}},
            {{"1 began", "2 began"}, {"1 stationary", "2 stationary"}, {"1 cancelled", "2 stationary"}}},
       }) {
    World world;
    for (size_t frame = 0; frame < c.Frames.size(); ++frame) {
      for (const Fed& fed : c.Frames[frame]) Input::Instance().Feed(fed.Finger, fed.Phase, {0, 0});
      world.Frame();
      std::vector<std::string> told;
      for (const Touch& touch : Input::Instance().Touches())
        told.push_back(std::to_string(touch.Finger) + " " + names[int(touch.Phase)]);
      EXPECT_EQ(told, c.Touches[frame]) << c.Name << ", frame " << frame;
    }
  }
}

TEST(Input, AQuickSwipeBeginsWhereTheFingerCameDown) {
  World world;
  Input::Instance().Feed(1, Began, {5, 5});
  Input::Instance().Feed(1, Moved, {60, 5});
  Input::Instance().Feed(1, Ended, {90, 5});
  for (const Vec2 at : {Vec2(5, 5), Vec2(90, 5)}) {
    world.Frame();
    ASSERT_EQ(Input::Instance().Touches().size(), 1u);
    EXPECT_EQ(Input::Instance().Touches()[0].Pixel, at);
  }
}

TEST(Input, AGameThatGoesToSleepLosesItsTouches) {
  World world;
  Input::Instance().Feed(1, Began, {5, 5});
  world.Frame();
  world.Engine().NotifyPause(true);
  world.Frame();
  ASSERT_EQ(Input::Instance().Touches().size(), 1u);
  EXPECT_EQ(Input::Instance().Touches()[0].Phase, Cancelled);
}
}  // namespace
