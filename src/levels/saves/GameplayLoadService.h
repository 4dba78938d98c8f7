#pragma once
#include <memory>

#include "foundation/scopes/Service.h"

namespace game {
struct GameplaySaveData;

// Goes on with a level that was killed. The save is read once, when the game starts, and used at most once.
class GameplayLoadService final : public Service<GameplayLoadService, ServiceScopeType::ApplicationScope> {
 public:
  // The one that waits to be played on; null without one.
  const game::GameplaySaveData* GameplaySaveData() const { return _saveData.get(); }

  bool DoesPreviousSessionSaveStateExist() const;
  // Also hands the values of the events that the level had put at risk back to their cache. What cannot be read leaves
  // nothing.
  void LoadLastGameplaySaveData();
  bool IsSaveDataValid() const;
  bool TryLoadLastLevelData() const;
  // For a level that cannot go on: the next home screen takes the player as if the server had called him from it. He has
  // not lost, and nothing that the level had put at risk is gone. The save stays until that home screen has taken him,
  // since this start can be killed, too.
  void LeaveLevel();
  void ClearSaveData();

  // The board stands; this brings back the tray, the time and the rest.
  Routine LoadGameState();

 private:
  std::shared_ptr<const game::GameplaySaveData> _saveData;
};
}  // namespace game
