#include "startup/scenes/GameplayScene.h"

#include "analytics/SceneChangeProfilerService.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/scopes/GameScene.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/GameplayPools.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/LevelSessionService.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "startup/scenes/SceneManager.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum ServiceScopeType;

static std::vector<LockHold> HoldInput(bool alsoFlowTasks) {
  std::vector<LockHold> holds;
  holds.push_back(GameplayInputService::Instance().HoldInput());
  if (alsoFlowTasks) holds.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).ConsumeLock.Hold());
  return holds;
}
static std::unique_ptr<IScene> MakeScene() {
  return std::make_unique<GameplayScene>();
}
static PoolingManager& Pools() {
  return GameplayPoolingService::Instance();
}
static const Listed<GameScene> Level{{.At = SceneEnum::GameplayScene,
                                      .Scope = GameplayScope,
                                      .IsLevel = true,
                                      .Make = &MakeScene,
                                      .HoldInput = &HoldInput,
                                      .Pools = &Pools}};

InputService* GameplayScene::GetInputService() const {
  return GameplayInputService::Find();
}

void GameplayScene::ShowFloatingMessage(const std::string& message) {
  GameplayUIService::Instance().ShowFloatingMessageAtPosition(message, {0, 0});
}

Routine GameplayScene::Initialize(Callback<> onScopeCreated) {
  _isResumed = GameplayLoadService::Instance().GameplaySaveData();
  {
    const SceneChangeTimer timer(SceneChangeTask::GameplayScopeCreate);
    ScopeManager::Instance().CreateScope(GameplayScope);
    onScopeCreated();
  }
  CameraService::Instance().ResetCameraPosition();
  {
    const SceneChangeTimer timer(SceneChangeTask::GameplayPoolingInitialize);
    FillGameplayPools();
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::GameplaySceneProtoformLoad);
    Instantiate("Scenes/GameplayScene", &ScopeManager::Instance().GetServiceScope(GameplayScope)->ScopeObject());
  }
  InitializeServices();

  const double start = Clock::Instance().RealTime();
  {
    const SceneChangeTimer timer(_isResumed ? SceneChangeTask::LevelResume : SceneChangeTask::LevelCreate);
    auto& sessions = LevelSessionService::Instance();
    StepwiseResult<bool> isBuilt;
    co_await (_isResumed ? sessions.ResumeSession(isBuilt) : sessions.CreateSession(isBuilt));
    _isLevelBuilt = isBuilt.Result();
  }
  _isInitialized = true;
  co_await NextFrame();
  const double rest = (_isResumed ? 0.5 : 0.25) - (Clock::Instance().RealTime() - start);
  if (rest > 0) co_await Seconds(rest);
}

void GameplayScene::InitializeServices() {
  const SceneChangeTimer timer(SceneChangeTask::GameplayServiceInitialize);
  ItemService::Instance().Initialize();
  GameplayPhysicsService::Instance().Initialize();
  MatchItemTargetService::Instance().Initialize();
  GameplaySpeedService::Instance().Initialize();
  EgoService::Instance().ResetService();
  GameplayUIService::Instance().Initialize();
}

void GameplayScene::OnLoadingCompleted() {
  if (!_isLevelBuilt) return;  // the game is about to begin anew
  // Who is called home before the level begins keeps the boosters that it would use. Its lesson must not wait for the
  // next level.
  if (!_isResumed && SceneManager::Instance().IsNextChangeWaiting())
    return FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).Clear();
  if (_isResumed) {
    const bool isLightningComing = GameplayLoadService::Instance().GameplaySaveData()->IsLightningComing;
    GameplayLoadService::Instance().ClearSaveData();
    GameManager::Instance().ResumeLevel(isLightningComing);
    GoalService::Instance().ShowGoals(false);
    GameplayAnalyticsService::Instance().RegisterSavedState();
  } else {
    GameManager::Instance().StartLevel();
    GoalService::Instance().ShowGoals(true);
    FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).Consume();
  }
  AudioService::Instance().PlaySong();
  GameplayUIService::Instance().OnLevelStart();
}

void GameplayScene::Destroy() {
  Guarded("end of a level", [] { LevelSessionService::Instance().DestroySession(); });
}
}  // namespace game
