// A scene needs nothing but its own source file, and no scene minds what lies over the game.
#include "foundation/scopes/GameScene.h"

#include <gmock/gmock.h>

#include "engine/audio/AudioSource.h"
#include "foundation/pools/PoolingServices.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/settings/SettingsDialog.h"
#include "startup/scenes/SceneManager.h"
#include "system/AudioService.h"
#include "tests/support/HeadlessGame.h"
#include "ui/input/SceneInputService.h"

namespace game {
namespace {
using testing::Contains;
using testing::HasSubstr;

// A number behind those of all scenes, and a scope that no scene uses without another one.
constexpr auto Attic = SceneEnum(100);
constexpr auto AtticScope = ServiceScopeType::RescueLevelSessionScope;

struct AtticInput final : Service<AtticInput, AtticScope>, SceneInputService {};

class AtticScene final : public IScene {
 public:
  Routine Initialize(Callback<> onScopeCreated) override {
    ScopeManager::Instance().CreateScope(AtticScope);
    onScopeCreated();
    AtticInput::Instance();
    _isInitialized = true;
    co_await NextFrame();
  }
  void OnLoadingCompleted() override {}
  bool IsInitialized() const override { return _isInitialized; }
  InputService* GetInputService() const override { return AtticInput::Find(); }
  void ShowFloatingMessage(const std::string&) override {}
  void Destroy() override {}

 private:
  bool _isInitialized = false;
};

std::vector<LockHold> HoldInput(bool) {
  std::vector<LockHold> holds;
  holds.push_back(AtticInput::Instance().HoldInput());
  return holds;
}

const Listed<GameScene> Listing{{
    .At = Attic,
    .Scope = AtticScope,
    .IsLevel = true,
    .Make = []() -> std::unique_ptr<IScene> { return std::make_unique<AtticScene>(); },
    .HoldInput = HoldInput,
    .Pools = []() -> PoolingManager& { return ApplicationPoolingService::Instance(); },
}};

TEST(GameScene, OfAnyFeatureOpensAndLeadsHome) {
  HeadlessGame game({.Level = 12});
  EXPECT_FALSE(GameScene::IsInLevel());
  SceneManager::Instance().ChangeScene({.Target = Attic});
  game.RunUntilSceneIsOpen();
  ASSERT_EQ(SceneManager::Instance().ActiveSceneEnum(), Attic);
  EXPECT_TRUE(GameScene::IsInLevel());
  {
    const auto holds = GameScene::Open()->HoldInput(true);
    EXPECT_TRUE(Scenes::Instance().ActiveInput()->IsInputLocked());
  }
  EXPECT_FALSE(Scenes::Instance().ActiveInput()->IsInputLocked());

  Scenes::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(GameScene::Open()->At, SceneEnum::MainScene);
  EXPECT_FALSE(ScopeManager::Instance().IsScopeActive(AtticScope));
}

TEST(GameScene, ThatNobodyListsGivesWayToHome) {
  HeadlessGame game({.Level = 12});
  game.ExpectError("no scene lists itself as 101");
  SceneManager::Instance().ChangeScene({.Target = SceneEnum(101)});
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
}

TEST(GameScene, StaysSilentBehindItsLoadingScreenWhileItIsCovered) {
  HeadlessGame game({.Level = 12});
  auto& scenes = Scenes::Instance();
  LockHold ad = scenes.Cover();
  scenes.OpenMainScene();
  game.Run(10);
  game.Sounds();
  EXPECT_TRUE(scenes.SceneChangeInProgress());
  EXPECT_TRUE(scenes.IsLoadingViewTaskRunning());

  ad.Release();
  game.Run(1);
  EXPECT_FALSE(scenes.SceneChangeInProgress());
  EXPECT_THAT(game.Sounds(), Contains(HasSubstr("mainscreen")));
}

TEST(GameScene, ShowsNoPopupAndPlaysNoMusicWhileItIsCovered) {
  HeadlessGame game({.Level = 12});
  game.Run(3);
  const auto* music = AudioService::Instance().Object().GetAllInTree<AudioSource>().back();
  LockHold ad = Scenes::Instance().Cover(), payment = Scenes::Instance().Cover();
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamChestInfo, [] { SettingsDialog::Open(); });
  for (LockHold* cover : {&ad, &payment}) {
    game.Run(3);
    EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
    EXPECT_FALSE(music->IsPlaying());
    cover->Release();
  }
  game.Run(1);
  EXPECT_TRUE(HeadlessGame::TopDialog<SettingsDialog>());
  EXPECT_TRUE(music->IsPlaying());
}
}  // namespace
}  // namespace game
