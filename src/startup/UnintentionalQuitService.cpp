#include "startup/UnintentionalQuitService.h"

#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"

namespace game {
void UnintentionalQuitService::Initialize() {
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) { OnFocusChanged(focused); }});
  if (!KeyPrefsUtils::TryConsumeUnintentionalQuitFlag())
    return LogManager::LogInfo(LogTag::Scene, "Unintentional quit flag not set.");
  LogManager::LogInfo(LogTag::Scene, "Unintentional quit detected!");
  // PENDING(levels): where GameplayLoadService has a save of the last session: LoadLastGameplaySaveData, and
  // ClearSaveData unless that is valid and from a level without lessons. With a lesson, RescueContinuousEventStates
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
