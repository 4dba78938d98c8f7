// An ad never costs the player anything but its seconds.
#include <AbAndSegment/segmentationResult.pb.h>
#include <gtest/gtest.h>

#include "abtest/SegmentationService.h"
#include "ads/AdService.h"
#include "engine/desk/DeskAdMediation.h"
#include "engine/input/Input.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "gameplay/session/GameManager.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
const std::map<std::string, std::string> Settings{{"Settings/Ads.json", R"({"Key": "desk", "Unit": "desk"})"}};

const struct {
  const char* Name;
  DeskAdMediation::Course Course;
} Courses[] = {{"shown", {}},
               {"refused", {.Opens = false}},
               {"late", {.OpenSeconds = 5}},
               {"silent", {.OpenSeconds = DeskAdMediation::Never}},
               {"endless", {.TellsEnd = false}}};

class InterstitialAds : public testing::Test {
 protected:
  // In an earlier run of the game the server has allowed ads after each level.
  InterstitialAds() : game({.Level = 12, .Files = Settings}) {
    KeyPrefsUtils::AdConfig.Set(R"({"adData": {"adEnabled": true}})");
    google::protobuf::RepeatedPtrField<pb::SegmentationResult> segments;
    segments.Add()->set_name("zo_ad_eligible");
    SegmentationService::Instance().OnSegmentationListReceived(segments);
    ScopeManager::Instance().Restart();
    Pass(1);
    game.RunUntilSceneIsOpen();
    Pass(2);
  }
  static InventoryService& Lives() { return InventoryService::Instance(); }
  static int LifeCount() { return Lives().GetItemAmount(InventoryType::Life); }
  // Takes long frames, since many ads pass here. While an ad covers the game, the player tries to leave it.
  void Pass(double seconds) {
    constexpr double frame = 0.1;
    for (double passed = 0; passed < seconds; passed += frame) {
      if (AdMediation::Instance().CoversGame()) Input::Instance().Feed(Key::Back);
      game.Frame(frame);
    }
  }
  void Play() {
    Scenes::Instance().OpenGameplayScene();
    game.RunUntilSceneIsOpen();
  }
  // If an ad is ready, the next try begins behind it.
  void LoseAndTryAgain() {
    GameManager::Instance().Quit();
    game.TapInDialog("Content/TryAgain");
  }
  void HaveAdReady(const DeskAdMediation::Course& course) {
    DeskAdMediation::Instance().SetCourses({course});
    AdMediation::Instance().Load("desk");
    Pass(1.2);
  }
  // No scene, popup or sound waits for an ad any more.
  static bool IsPlayedOn() {
    const auto& scenes = Scenes::Instance();
    return !scenes.IsCovered() && !scenes.SceneChangeInProgress() && !scenes.IsLoadingViewTaskRunning() &&
           !AdMediation::Instance().CoversGame();
  }

  HeadlessGame game;
};

TEST_F(InterstitialAds, LeadHomeWhateverBecomesOfThem) {
  for (const auto& [name, course] : Courses) {
    HaveAdReady(course);
    int shown = 0;
    const auto counting = AdService::Instance().OnAdShown.Subscribe({&game.Root(), [&] { ++shown; }});
    Scenes::Instance().OpenMainScene();
    Pass(15);
    EXPECT_TRUE(IsPlayedOn()) << name;
    EXPECT_EQ(shown, 1) << name;
  }
}

TEST_F(InterstitialAds, BeforeARetryCostTheLifeOfThatTryAlone) {
  Play();
  for (const bool isFree : {false, true}) {
    if (isFree) Lives().AddItemAmount(InventoryType::UnlimitedLife, 3600);
    for (const auto& [name, course] : Courses) {
      HaveAdReady(course);
      const int before = LifeCount();
      LoseAndTryAgain();
      EXPECT_TRUE(Scenes::Instance().IsCovered()) << name;
      EXPECT_EQ(LifeCount(), before) << name << ": nobody loses a life under an ad";
      Pass(15);
      EXPECT_TRUE(IsPlayedOn()) << name;
      EXPECT_EQ(GameManager::Instance().State(), GameState::Playing) << name;
      EXPECT_EQ(LifeCount(), before - !isFree) << name;
      Lives().SetItemAmount(InventoryType::Life, before);
    }
  }
}

TEST_F(InterstitialAds, StandWhateverHappensUnderThem) {
  const auto minimize = [this] {
    for (const bool sleeps : {true, false}) {
      game.Engine().NotifyPause(sleeps);
      game.Frame();
    }
  };
  const auto restart = [] { ScopeManager::Instance().WaitAndRestart(); };
  const auto synchronize = [] { Scenes::Instance().OpenMainSceneAfterProgressRefresh(); };
  for (const auto& mishap : {std::function<void()>(minimize), {restart}, {synchronize}}) {
    Play();
    HaveAdReady({});
    const int before = LifeCount();
    LoseAndTryAgain();
    game.Run(0.5);
    ASSERT_TRUE(AdMediation::Instance().CoversGame());
    int wakes = 0;
    const auto waking = game.Engine().Paused.Subscribe({&game.Root(), [&](bool sleeps) { wakes += !sleeps; }});
    mishap();
    game.Run(1);
    EXPECT_EQ(wakes, 0) << "the game sleeps under the ad";
    Pass(20);
    EXPECT_TRUE(IsPlayedOn());
    EXPECT_EQ(wakes, 1);
    EXPECT_GE(LifeCount(), before - 1);
    Lives().SetItemAmount(InventoryType::Life, before);
  }
}

TEST_F(InterstitialAds, GiveTheLifeBackToWhoEndsTheGameUnderThem) {
  Play();
  HaveAdReady({});
  const int before = LifeCount();
  LoseAndTryAgain();
  game.Run(0.5);
  const FreshFolder killed;
  CopyData(game.Engine().Options().Data, killed);
  const HeadlessGame next({.Data = killed});
  EXPECT_EQ(LifeCount(), before);
}

TEST_F(InterstitialAds, GiveNoLifeToWhomTheServerCallsHomeFromUnderThem) {
  Lives().SetItemAmount(InventoryType::LastLifeUsedTime, TimeService::Instance().CurrentTimeInSeconds());
  Lives().SetItemAmount(InventoryType::Life, 3);  // less than he may have, so that one too many would show
  Play();
  HaveAdReady({});
  LoseAndTryAgain();
  game.Run(0.5);
  ASSERT_TRUE(AdMediation::Instance().CoversGame());
  Scenes::Instance().OpenMainSceneAfterProgressRefresh();
  Pass(20);
  EXPECT_TRUE(IsPlayedOn());
  EXPECT_EQ(LifeCount(), 3);
}
}  // namespace
}  // namespace game
