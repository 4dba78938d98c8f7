#include "startup/scenes/MainScene.h"

#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "levels/data/LevelDataService.h"
#include "levels/session/GameLogicCallbackService.h"
#include "mainscene/MenuInputService.h"
#include "startup/AudioService.h"
#include "startup/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputListener.h"

namespace game {
using enum ServiceScopeType;

InputService* MainScene::GetInputService() const { return MenuInputService::Find(); }

Routine MainScene::Initialize(Callback<> onScopeCreated) {
  ScopeManager::Instance().CreateScope(MainSceneScope);
  // PENDING(startup): the first time, ApplicationStateService.FirstMainSceneOpenTimeInSeconds is TimeService's second
  onScopeCreated();
  LogManager::LogInfo(LogTag::Scene, "Updating camera position & rotations.");
  auto& camera = CameraService::Instance();
  camera.ResetCameraPosition();
  camera.UpdateCameraRotation(MainSceneScope, false);
  Instantiate("Scenes/MainScene", &ScopeManager::Instance().GetServiceScope(MainSceneScope)->ScopeObject());
  // PENDING(startup): the first flow tasks: a short delay, bans, age, account deletion, updates, login results
  // PENDING(database): a session that was killed in a level counts as a lost one
  // PENDING(modes/rescue): RescueFeatureService.TryLoadRescueLevel
  LevelDataService::Instance().LoadCurrentLevel();
  // PENDING(shop): SingleOfferService.OnMainSceneInitialize
  MenuInputService::Instance().Initialize();
  // PENDING(mainscene): MainSceneUI, MenuDisplayService, ViewTeamButtonService, LeaderboardService
  // PENDING(social): SocialService, HelpshiftService, SupportGiftService
  // PENDING(events): GameEventCallbackService.OnMainSceneInitialize
  GameLogicCallbackService::Instance().OnMainSceneInitialize();
  // PENDING(mainscene): MainSceneFlowService.OnMainSceneInitialize
  // PENDING(backend): the commands of the home screen, as one group
  _isInitialized = true;
  // PENDING(mainscene): wait for the items of LevelWonAnimationFlowTask, where there is one
  co_await Seconds(0.25);
}

void MainScene::OnLoadingCompleted() {
  AudioService::Instance().PlaySong();
  // PENDING(startup): FlowTaskService.Consume(MainScene)
}

void MainScene::Destroy() {
  AudioService::Instance().StopSongFinal();
  DialogService::Instance().CloseAllDialogsSilent();
  InputListener::Instance().ResetLock();
  ScopeManager::Instance().DestroyScope(MainSceneScope);
}
}  // namespace game
