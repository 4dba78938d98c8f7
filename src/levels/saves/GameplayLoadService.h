#pragma once
#include <memory>

#include "foundation/scopes/Service.h"

namespace game {
struct GameplaySaveData;

// Resumes a level in which the game was killed. The save is read once, when the game starts, and used at most once.
class GameplayLoadService final : public Service<GameplayLoadService, ServiceScopeType::ApplicationScope> {
 public:
  // The saved level that waits to be resumed, or null.
  const game::GameplaySaveData* GameplaySaveData() const { return _saveData.get(); }

  bool DoesPreviousSessionSaveStateExist() const;
  // Also restores GameplayCacheService, which keeps what events had put at risk for the level. If the save cannot be
  // read, GameplaySaveData stays null.
  void LoadLastGameplaySaveData();
  bool IsSaveDataValid() const;
  bool TryLoadLastLevelData() const;
  // For a level that cannot be resumed: the next home screen treats the player as if the server had called him home. He
  // has not lost, and gets back what events had put at risk. The save stays until that home screen has opened, since
  // the game may be killed before.
  void LeaveLevel();
  void ClearSaveData();

  // Call when the board is built. Restores the tray, the time and the rest.
  Routine LoadGameState();

 private:
  std::shared_ptr<const game::GameplaySaveData> _saveData;
};
}  // namespace game
