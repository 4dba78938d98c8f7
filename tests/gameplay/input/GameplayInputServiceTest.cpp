#include "gameplay/input/GameplayInputService.h"

#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
using testing::Contains;
using testing::StartsWith;

class FingerOnTheBoard : public testing::Test {
 protected:
  void Touch(TouchPhase phase, Vec3 place) {
    Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen(place));
    Game.Frame();
  }
  void Touch(TouchPhase phase, const MatchItem& item) { Touch(phase, item.Object().Position()); }
  static bool IsLit(const MatchItem& item) { return item.Object().LocalScale().x > 1.05f; }

  LevelGame Game{12, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}}};
};

TEST_F(FingerOnTheBoard, IsAnsweredInTheSameFrame) {
  const MatchItem &a = *Game.FindInSight('a'), &b = *Game.FindInSight('b');
  Game.Sounds();
  Game.Pulses();
  Touch(TouchPhase::Began, a);
  EXPECT_TRUE(IsLit(a));
  EXPECT_THAT(Game.Sounds(), Contains("gameplay_item_highlight"));
  EXPECT_EQ(Game.Pulses().size(), 1u);

  Touch(TouchPhase::Moved, b);
  EXPECT_FALSE(IsLit(a));
  EXPECT_TRUE(IsLit(b));
  Touch(TouchPhase::Ended, b);
  EXPECT_EQ(Game.Tray(), "b");
  EXPECT_THAT(Game.Sounds(), Contains(StartsWith("gameplay_item_select")));

  Touch(TouchPhase::Began, a);
  Touch(TouchPhase::Ended, GameplayUIService::Instance().TopPanel().GetSettingsButtonPosition());
  EXPECT_FALSE(IsLit(a)) << "the finger has left it for a button";

  Touch(TouchPhase::Began, a);
  GameplayUIService::Instance().TryShowPauseDialog();
  EXPECT_FALSE(IsLit(a)) << "a dialog has come between";
  Touch(TouchPhase::Ended, a);
  EXPECT_EQ(Game.Tray(), "b");
}

TEST_F(FingerOnTheBoard, TakesWhatItHasTouchedAlsoIfItSlipsAsItLeaves) {
  const Vec2 start = Camera::Main()->WorldToScreen(Game.FindInSight('a')->Object().Position());
  for (const auto& [phase, slip] :
       {std::pair(TouchPhase::Began, 0.f), {TouchPhase::Moved, 1.f}, {TouchPhase::Ended, 50.f}}) {
    Input::Instance().Feed(1, phase, start + Vec2(0, slip));
    Game.Frame();
  }
  EXPECT_EQ(Game.Tray(), "a");
}

TEST_F(FingerOnTheBoard, LeavesAThingItsSizeWhileItIsThrownIn) {
  Game.TapAll("b");
  Game.Run(2);
  MatchItem& b = *MatchService::Instance().GetMatchItems(GoalFilter::All).front();
  GameplayUIService::Instance().BottomPanel().ClearBottomPanel(1);
  const int onBoard = GameplayBoardService::Instance().GetItemCount(b.ItemType());
  Game.RunUntil([&] { return GameplayBoardService::Instance().GetItemCount(b.ItemType()) > onBoard; }, 3);
  b.Highlight(true);
  Game.Run(1);
  EXPECT_TRUE(IsLit(b));
  b.Highlight(false);
  EXPECT_NEAR(b.Object().LocalScale().x, 1, 0.001);
}

TEST_F(FingerOnTheBoard, MayMissWhatTheTrayWaitsFor) {
  auto& board = GameplayBoardService::Instance();
  int row = 0;
  for (const BaseItem* item : board.GetAllItems()) item->Object().SetPosition({-3, 0.6f, float(row++) * 1.6f - 4});
  MatchItem &a = *board.GetAllItemsOfType(Game.TypeOf('a')).back(),
            &b = *board.GetAllItemsOfType(Game.TypeOf('b')).back();
  a.Object().SetPosition({1, 0.6f, -3});
  b.Object().SetPosition({1, 0.6f, 3});
  const auto tapBeside = [&](const MatchItem& item) {
    const Vec3 place = item.Object().Position() + Vec3(1.2f, 0, 0);
    Touch(TouchPhase::Began, place);
    Touch(TouchPhase::Ended, place);
  };
  tapBeside(a);
  EXPECT_EQ(Game.Tray(), "");
  Game.TapAll("a");
  tapBeside(b);
  EXPECT_EQ(Game.Tray(), "a");
  tapBeside(a);
  EXPECT_EQ(Game.Tray(), "aa");
}
}  // namespace
}  // namespace game
