#include "startup/scenes/GameplayScene.h"

#include "foundation/pools/PoolingServices.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/LevelSessionService.h"
#include "startup/AudioService.h"
#include "startup/CameraService.h"
#include "ui/input/InputListener.h"

namespace game {
using enum ServiceScopeType;

InputService* GameplayScene::GetInputService() const { return GameplayInputService::Find(); }

Routine GameplayScene::Initialize(Callback<> onScopeCreated) {
  ScopeManager::Instance().CreateScope(GameplayScope);
  onScopeCreated();
  CameraService::Instance().ResetCameraPosition();
  GameplayPoolingService::Instance().Initialize();
  Instantiate("Scenes/GameplayScene", &ScopeManager::Instance().GetServiceScope(GameplayScope)->ScopeObject());
  ItemService::Instance().Initialize();
  GameplayPhysicsService::Instance().Initialize();
  MatchItemTargetService::Instance().Initialize();
  GameplaySpeedService::Instance().Initialize();
  GameplayUIService::Instance().Initialize();

  const double start = Clock::Instance().RealTime();
  // PENDING(levels): ResumeSession where GameplayLoadService holds a saved level
  co_await LevelSessionService::Instance().CreateSession(false);
  _isInitialized = true;
  co_await NextFrame();
  const double rest = 0.25 - (Clock::Instance().RealTime() - start);
  if (rest > 0) co_await RealSeconds(rest);
}

void GameplayScene::OnLoadingCompleted() {
  GameManager::Instance().StartLevel();
  GoalService::Instance().ShowGoals(true);
  // PENDING(startup): FlowTaskService.Consume(Gameplay)
  AudioService::Instance().PlaySong();
  GameplayUIService::Instance().OnLevelStart();
}

void GameplayScene::Destroy() {
  LevelSessionService::Instance().DestroySession();
  InputListener::Instance().ResetLock();
  ScopeManager::Instance().DestroyScope(GameplayScope);
}
}  // namespace game
