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

// What waits afterwards in GameplayLoadService is of the level that the player is in.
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

// Whoever ends in good order was not killed, although a game is put to sleep before it ends.
void UnintentionalQuitService::Destroy() {
  KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
}

// The mark stands while a level waits in the background, and whoever finds it knows that the level never came back. A
// killed level that has yet to go on is marked again: this start can be killed, too.
void UnintentionalQuitService::OnFocusChanged(bool focused) {
  const bool isLevelWaiting = GameplayLoadService::Instance().GameplaySaveData() != nullptr;
  if (!isLevelWaiting && !ScopeManager::Instance().IsScopeActive(ServiceScopeType::GameplayScope)) return;
  if (focused)
    KeyPrefsUtils::TryConsumeUnintentionalQuitFlag();
  else
    KeyPrefsUtils::SetUnintentionalQuitFlag(TimeService::Instance().CurrentTimeInMilliseconds());
}
}  // namespace game
