#pragma once
#include "player/ControllerInjectorBase.h"
#include "system/FocusService.h"

namespace game {
// Phones end games that wait in the background. So a level is saved whenever the game goes to sleep, and the save is
// thrown away when the level ends or another one begins.
class GameplaySaveService final
    : public ControllerInjectorBase<GameplaySaveService, ServiceScopeType::ApplicationScope, ListenerPlace::Saves> {
 public:
  void Initialize() override;
  // Saves only a level that is still being played, also while an offer to go on is open.
  void TrySaveGameplayState();
  void ClearSaveData();

 private:
  void OnMainSceneInitialize() override;
  void OnLevelStart() override { ClearSaveData(); }
  void OnLevelEnd() override { ClearSaveData(); }

  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
