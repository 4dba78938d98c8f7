#include "startup/scenes/GameplayScene.h"

#include "engine/scene/SceneObject.h"
#include "foundation/pools/PoolingServices.h"
#include "startup/AudioService.h"
#include "startup/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputListener.h"

namespace game {
using enum ServiceScopeType;

InputService* GameplayScene::GetInputService() const {
  return nullptr;  // PENDING(gameplay): GameplayInputService.Find
}

Routine GameplayScene::Initialize(Callback<> onScopeCreated) {
  ScopeManager::Instance().CreateScope(GameplayScope);
  onScopeCreated();
  CameraService::Instance().ResetCameraPosition();
  // PENDING(gameplay): GameplayPoolingService.Initialize
  Instantiate("Scenes/GameplayScene", &ScopeManager::Instance().GetServiceScope(GameplayScope)->ScopeObject());
  // PENDING(gameplay): Initialize of ItemService, GameplayPhysicsService, MatchItemTargetService, GameplaySpeedService
  // and GameplayUIService

  const double start = Clock::Instance().RealTime();
  // PENDING(gameplay): await LevelSessionService.CreateSession(false)
  // PENDING(levels): ResumeSession where GameplayLoadService holds a saved level, which then takes 0.5 s at least
  _isInitialized = true;
  co_await NextFrame();
  const double rest = 0.25 - (Clock::Instance().RealTime() - start);
  if (rest > 0) co_await Seconds(rest);
}

void GameplayScene::OnLoadingCompleted() {
  // PENDING(gameplay): GameManager.StartLevel, GoalService.ShowGoals(true)
  // PENDING(startup): FlowTaskService.Consume(Gameplay)
  AudioService::Instance().PlaySong();
  // PENDING(gameplay): GameplayUIService.OnLevelStart
}

void GameplayScene::Destroy() {
  AudioService::Instance().StopSongFinal();
  DialogService::Instance().CloseAllDialogsSilent();
  // PENDING(gameplay): LevelSessionService.DestroySession
  InputListener::Instance().ResetLock();
  ScopeManager::Instance().DestroyScope(GameplayScope);
}
}  // namespace game
