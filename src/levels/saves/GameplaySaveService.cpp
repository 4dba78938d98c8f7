/*
 * Stores the running level whenever the game loses focus, because the game may be killed in the
 * background without another chance. The state is collected, written as JSON, protected and put
 * into the user properties, where GameplayLoadService finds it at the next start. Opening the home
 * screen discards it.
 */
#include "levels/saves/GameplaySaveService.h"

#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/session/GameManager.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "levels/saves/SecureJsonUtils.h"

namespace game {
void GameplaySaveService::Initialize() {
  ControllerInjectorBase::Initialize();
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) {
    // Focus can also be lost where no level is running, and saving needs a GameManager.
    if (!focused && GameManager::Find()) TrySaveGameplayState();
  }});
}

void GameplaySaveService::TrySaveGameplayState() {
  // Indexed by the number of the state, so the names must keep the order of the enum.
  static constexpr const char* names[] = {"Undefined", "Playing", "SpaceOffer", "TimeOffer", "Won", "Lost"};
  const GameState state = GameManager::Instance().State();
  if (state < GameState::Playing || state > GameState::TimeOffer)
    return LogManager::LogInfo(LogTag::Gameplay, "Game state is [{0}], this state is not supported for saving!",
                               names[int(state)]);
  GameplaySaveData data = GameplaySaveData::Collect();
  const auto save = SecureJsonUtils::Protect(JsonFields::Write(data.Fields()));
  // Returns before anything is stored, so an earlier save stays as it was.
  if (!save) return LogManager::LogWarning(LogTag::Gameplay, "The settings have no key for saves: none is kept.");
  UserPropertiesDao::Instance().LastSessionGameplayStateSave.Set(*save);
  LogManager::LogInfo(LogTag::Gameplay, "Gameplay state saved successfully!");
}

// On the home screen the player has left his level, and events have taken back what they had put at risk.
void GameplaySaveService::OnMainSceneInitialize() {
  // Goes through the load service so that its copy in memory is dropped too; that calls
  // ClearSaveData here for the stored text.
  GameplayLoadService::Instance().ClearSaveData();
}
void GameplaySaveService::ClearSaveData() {
  UserPropertiesDao::Instance().LastSessionGameplayStateSave.Set("");
}
}  // namespace game
