#include "startup/UnintentionalQuitService.h"

#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "player/GameplayCacheService.h"
#include "player/TimeService.h"

namespace game {
void UnintentionalQuitService::Initialize() {
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) { OnFocusChanged(focused); }});
  if (!KeyPrefsUtils::TryConsumeUnintentionalQuitFlag())
    return LogManager::LogInfo(LogTag::Scene, "Unintentional quit flag not set.");
  LogManager::LogInfo(LogTag::Scene, "Unintentional quit detected!");
  TryLoadLastGameState();
}

// What waits afterwards in GameplayLoadService can go on.
void UnintentionalQuitService::TryLoadLastGameState() {
  auto& saved = GameplayLoadService::Instance();
  if (!saved.DoesPreviousSessionSaveStateExist())
    return LogManager::LogInfo(LogTag::Scene, "No gameplay save from previous session detected.");
  saved.LoadLastGameplaySaveData();
  if (!saved.IsSaveDataValid()) {
    LogManager::LogWarning(LogTag::Scene, "Gameplay save data is invalid. Clearing save data.");
    GameplayCacheService::Instance().Reset();  // no event may take values from it
  } else if (saved.GameplaySaveData()->DidStartAnyTutorialsInThisSession) {
    LogManager::LogWarning(LogTag::Scene,
                           "Gameplay save data is from a level with tutorial. Rescuing continuous event states and "
                           "clearing save data.");
    saved.RescueContinuousEventStates();
  } else {
    return LogManager::LogInfo(LogTag::Scene, "A valid gameplay save from previous session detected!");
  }
  saved.ClearSaveData();
}

// Whoever ends in good order was not killed, although a game is put to sleep before it ends.
void UnintentionalQuitService::Destroy() {
  KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
}

// The mark stands while a level waits in the background, and whoever finds it knows that the level never came back.
void UnintentionalQuitService::OnFocusChanged(bool focused) {
  if (!ScopeManager::Instance().IsScopeActive(ServiceScopeType::GameplayScope)) return;
  if (focused)
    KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
  else
    KeyPrefsUtils::SetUnintentionalQuitFlag(TimeService::Instance().CurrentTimeInMilliseconds());
}
}  // namespace game
