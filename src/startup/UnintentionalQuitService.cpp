#include "startup/UnintentionalQuitService.h"

#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "levels/saves/GameplayLoadService.h"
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

// Afterwards GameplayLoadService has a save only if the game was killed in a level, which then goes on.
void UnintentionalQuitService::TryLoadLastGameState() {
  auto& saved = GameplayLoadService::Instance();
  if (!saved.DoesPreviousSessionSaveStateExist())
    return LogManager::LogInfo(LogTag::Scene, "No gameplay save from previous session detected.");
  saved.LoadLastGameplaySaveData();
  if (saved.IsSaveDataValid())
    return LogManager::LogInfo(LogTag::Scene, "A valid gameplay save from previous session detected!");
  LogManager::LogWarning(LogTag::Scene, "Gameplay save data is invalid. Clearing save data.");
  GameplayCacheService::Instance().Reset();  // no event may take values from it
  saved.ClearSaveData();
}

// A game that ends in good order was not killed, but it is put to sleep before it ends, which has set the flag.
void UnintentionalQuitService::Destroy() {
  KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
}

// The flag is set while a level waits in the background. If the next start finds it, the game was killed there. A
// killed level that has yet to go on is flagged again: this start can be killed, too.
void UnintentionalQuitService::OnFocusChanged(bool focused) {
  const bool isLevelWaiting = GameplayLoadService::Instance().GameplaySaveData() != nullptr;
  if (!isLevelWaiting && !ScopeManager::Instance().IsScopeActive(ServiceScopeType::GameplayScope)) return;
  if (focused)
    KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
  else
    KeyPrefsUtils::SetUnintentionalQuitFlag(TimeService::Instance().CurrentTimeInMilliseconds());
  LogManager::LogInfo(LogTag::Native, "Unintentional quit flag {}.", focused ? "cleared" : "set");
}
}  // namespace game
