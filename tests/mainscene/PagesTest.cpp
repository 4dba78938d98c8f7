#include "mainscene/pages/Pages.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/drawing/Screen.h"
#include "engine/input/Input.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/MenuPage.h"
#include "mainscene/settings/SettingsDialog.h"
#include "system/CameraService.h"
#include "tests/support/HeadlessGame.h"
#include "ui/IndicatorView.h"

namespace game {
namespace {
using testing::ElementsAre;

class HomePages : public testing::Test {
 protected:
  static MainSceneUI& UI() { return MainSceneUI::Instance(); }
  static int Current() { return UI().Pages().CurrentPageIndex(); }
  // The camera shows a page and not what lies between two.
  static bool IsStill() {
    return std::abs(CameraService::Instance().CameraX() - UI().Pages().GetCurrentPagePosition().x) < 0.01f;
  }
  // Touches the screen to the right of its middle, by this part of its width.
  void Touch(TouchPhase phase, float part) {
    Input::Instance().Feed(1, phase, {270 + part * 540, 480});
    Game.Frame();
  }
  void Drag(float part, int frames) {
    Touch(TouchPhase::Began, 0);
    for (int i = 1; i <= frames; ++i) Touch(TouchPhase::Moved, part * float(i) / float(frames));
  }
  HeadlessGame Game{{.Level = 24}};
};

TEST_F(HomePages, TellInOrderWhatHappensToAChangeAndToTheOneThatInterruptsIt) {
  std::vector<std::string> heard;
  auto& pages = UI().Pages();
  const auto hear = [&](const char* what) {
    return Callback<int, int>(
        &Game.Root(), [&heard, what](int page, int why) { heard.push_back(fmt::format("{} {} {}", what, page, why)); });
  };
  const auto starts = pages.OnPageChangeStart.Subscribe(hear("start"));
  const auto ends = pages.OnPageChangeFinish.Subscribe(hear("finish"));
  const auto done = [&](const char* name) {
    return Callback<>(&Game.Root(), [&heard, name] { heard.push_back(std::string("done ") + name); });
  };
  UI().ChangePage(Pages::LeaderboardPageIndex, true, 3, done("a"));
  UI().ChangePage(Pages::LeaderboardPageIndex, true, 3, done("the same"));
  Game.Run(0.2);
  EXPECT_FALSE(pages.IsPageActive(Pages::LeaderboardPageIndex));
  UI().ChangePage(-7, true, 5, done("b"));
  Game.Run(1);
  EXPECT_TRUE(pages.IsPageActive(Pages::PackJourneyPageIndex));
  UI().ChangePage(Pages::HomePageIndex, false, -1, done("c"));
  UI().ChangePage(Pages::HomePageIndex, true, -1, done("at home"));
  EXPECT_THAT(heard, ElementsAre("start -1 3", "start -2 5", "done a", "done the same", "finish -1 3", "done b",
                                 "finish -2 5", "start 0 -1", "done c", "finish 0 -1", "done at home"));
  EXPECT_TRUE(IsStill());
}

TEST_F(HomePages, FollowAFinger) {
  struct Swipe {
    const char* What;
    int From;
    float Part;
    int Frames;
    int To;
  };
  for (const auto& swipe : {Swipe{"slow and short", 0, 0.4f, 60, 0},
                            {"slow and long", 0, 0.55f, 60, -1},
                            {"a flick", 0, 0.2f, 4, -1},
                            {"a flick to the left", -2, -0.2f, 4, -1},
                            {"beyond the last page", 2, -0.6f, 60, 2},
                            {"beyond the first page", -2, 0.6f, 60, -2}}) {
    SCOPED_TRACE(swipe.What);
    UI().ChangePage(swipe.From, false);
    Drag(swipe.Part, swipe.Frames);
    EXPECT_FALSE(UI().Pages().IsPageActive(swipe.From));
    Touch(TouchPhase::Ended, swipe.Part);
    Game.Run(1);
    EXPECT_EQ(Current(), swipe.To);
    EXPECT_TRUE(IsStill());
  }
}

// Within a tenth of a second the finger crosses a quarter of the screen. It lies on a list, and does not go quite level.
TEST_F(HomePages, TurnAtAFlickOnFastAndSlowPhones) {
  for (const int rate : {60, 30, 20, 12, 8})
    for (const int lateness : {1, 5, 9}) {  // of the first frame, in tenths
      SCOPED_TRACE(fmt::format("{} frames a second, {}", rate, lateness));
      UI().ChangePage(Pages::PackJourneyPageIndex, false);
      const auto feed = [](TouchPhase phase, int percent) {
        Input::Instance().Feed(1, phase, {400 - 1.35f * float(percent), 480 + 0.6f * float(percent)});
      };
      feed(TouchPhase::Began, 0);
      double frame = 0.1 * lateness / rate;
      for (int percent = 10; percent <= 100; percent += 10) {
        for (; frame < percent * 0.001; frame += 1.0 / rate) Game.Frame(1.0 / rate);
        feed(percent < 100 ? TouchPhase::Moved : TouchPhase::Ended, percent);
      }
      for (int i = 0; i < rate; ++i) Game.Frame(1.0 / rate);
      EXPECT_EQ(Current(), Pages::LeaderboardPageIndex);
    }
}
TEST_F(HomePages, StayWhenAQuickFingerMovesTheirList) {
  UI().ChangePage(Pages::PackJourneyPageIndex, false);
  for (const auto& [phase, way] :
       {std::pair(TouchPhase::Began, 0.f), {TouchPhase::Moved, 90.f}, {TouchPhase::Ended, 180.f}}) {
    Input::Instance().Feed(1, phase, {400 - way, 480 + way});
    Game.Frame();
  }
  EXPECT_EQ(Current(), Pages::PackJourneyPageIndex);
}

// On a slow phone the whole flick may lie in one frame. Before it, no finger keeps quite still.
TEST_F(HomePages, TurnAtAFlickAfterARest) {
  for (const float trembled : {2.f, 20.f}) {
    UI().ChangePage(0, false);
    for (const auto& [phase, x] :
         {std::pair(TouchPhase::Began, 0.f), {TouchPhase::Moved, trembled}, {TouchPhase::Ended, 160.f}}) {
      Input::Instance().Feed(1, phase, {400 - x, 480});
      Game.Frame(0.1);
    }
    Game.Run(1);
    EXPECT_EQ(Current(), 1) << trembled;
  }
}

// A finger that rests before it leaves throws nothing, however fast it was before.
TEST_F(HomePages, StayWhereAFlickEndsInARest) {
  Drag(0.2f, 4);
  for (int i = 0; i < 3; ++i) Touch(TouchPhase::Stationary, 0.2f);
  Touch(TouchPhase::Ended, 0.2f);
  Game.Run(1);
  EXPECT_EQ(Current(), 0);
}

TEST_F(HomePages, NeverStopBetweenTwoWhenSomethingTakesThemFromTheFinger) {
  std::vector<LockHold> locks;
  const std::pair<const char*, std::function<void()>> thieves[] = {
      {"a dialog", [] { SettingsDialog::Open(); }},
      {"a lock", [&] { locks = MainSceneStateService::Instance().HoldAllButtons(); }},
      {"a call", [] { Input::Instance().CancelAll(); }},
      {"a change of page", [] { UI().ChangePage(Pages::PackJourneyPageIndex, true); }},
      {"another screen", [] { Screen::Instance().SetSize(540, 1260); }}};
  for (const auto& [name, steal] : thieves) {
    SCOPED_TRACE(name);
    UI().ChangePage(0, false);
    Drag(0.3f, 20);
    EXPECT_FALSE(IsStill());
    steal();
    Touch(TouchPhase::Moved, 0.35f);
    Game.Run(1);
    EXPECT_TRUE(IsStill());
    Touch(TouchPhase::Ended, 0.35f);
    Game.Run(1);
    EXPECT_TRUE(IsStill());
    locks.clear();
    DialogService::Instance().CloseAllDialogsSilent();
  }
}

TEST_F(HomePages, AreReachedByTheButtonsBelowThem) {
  const auto press = [this](int page) {
    Game.Tap(UI().BottomPanel().GetButton(page)->Object());
    Game.Run(1);
  };
  for (const int page : {-2, -1, 0}) {
    press(page);
    EXPECT_TRUE(UI().Pages().IsPageActive(page));
  }
  const auto lock = MainSceneStateService::Instance().PageLock.Hold();
  press(-1);
  EXPECT_EQ(Current(), 0);
}

int waiting = 0, pressed = 0;
bool isTaught = false;

TEST_F(HomePages, SayWhatTheirButtonsShowAndDo) {
  const HomePageEntry entry{
      .At = 5,
      .Template = "",
      .Icon = "Kit/NavCollection",
      .Term = "page_home",
      .Mark = [] { return waiting ? IndicatorData::GreenCount(waiting) : IndicatorData::Off(); },
      .Press = [] { ++pressed; },
      .IsFree = [] { return isTaught; },
  };
  UI().BottomPanel().Object().SetActive(false);
  auto& panel = Instantiate<MainSceneBottomPanel>("UI/MainScene/BottomPanel");
  panel.Initialize({entry, {.At = 6, .Template = "", .Icon = "Kit/NavHome", .Term = "page_home"}});
  SceneObject& button = panel.GetButton(5)->Object();
  SceneObject& mark = *button.Find("Face/Icon/News");
  EXPECT_FALSE(mark.IsActive());
  waiting = 3;
  panel.UpdateMarks();
  EXPECT_TRUE(mark.IsActive());
  EXPECT_EQ(mark.Find("Text")->Get<TextRenderer>()->Text(), "3");

  const auto lock = MainSceneStateService::Instance().PageLock.Hold();
  Game.Tap(button);
  EXPECT_EQ(pressed, 0);
  isTaught = true;
  Game.Tap(button);
  EXPECT_EQ(pressed, 1);
  EXPECT_EQ(Current(), 0);
}
}  // namespace
}  // namespace game
