/*
 * Runs the life of one try. CreateSession opens the session scope and puts a RescueGameManager on
 * its object; DestroySession ends music and dialogs before it closes that scope. Retry chains the
 * two and in between resets the board, the interface and the physics, which live on outside the
 * session.
 */
#include "modes/rescue/play/RescueLevelSessionService.h"

#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameplayAnalyticsService.h"
#include "modes/rescue/play/RescueGameplayTutorial.h"
#include "modes/rescue/play/RescueGameplayUIService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void RescueLevelSessionService::CreateSession() {
  auto& scopes = ScopeManager::Instance();
  scopes.CreateScope(ServiceScopeType::RescueLevelSessionScope);
  RescueGameplayAnalyticsService::Instance().Initialize();
  auto& holder = scopes.GetServiceScope(ServiceScopeType::RescueLevelSessionScope)->ScopeObject();
  auto& manager = SceneObject::Create("RescueGameManagerContainer", &holder).Add<RescueGameManager>();
  // The level data is dereferenced here, so a level must be loaded before a session is created.
  manager.Initialize(*RescueLevelDataService::Instance().RescueLevelData());
  RescueLevelTutorialFlowTask::TryRegister();
  RescueGameplayUIService::Instance().BeginSession();
  CameraService::Instance().UpdateCameraRotation(ServiceScopeType::RescueGameplayScope, false);
}

void RescueLevelSessionService::Retry() {
  DestroySession();
  RescueGameplayAreaService::Instance().ClearBoard();
  RescueGameplayUIService::Instance().ResetService();
  RescueGameplayPhysicsService::Instance().ResetService();
  CreateSession();
  // CreateSession leaves the new level waiting, so Retry has to start it itself.
  RescueGameManager::Instance().StartLevel();
  AudioService::Instance().ForgetStingerStops();  // the end of the last try has silenced the music
  AudioService::Instance().PlaySong();
}

void RescueLevelSessionService::DestroySession() {
  Guarded("end of a level's music", [] { AudioService::Instance().StopSongFinal(); });
  Guarded("end of a level's dialogs", [] { DialogService::Instance().CloseAllDialogsSilent(); });
  // Without an open session this step is skipped, so DestroySession may also be called when there
  // is none.
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::RescueLevelSessionScope))
    ScopeManager::Instance().DestroyScope(ServiceScopeType::RescueLevelSessionScope);
}
}  // namespace game
