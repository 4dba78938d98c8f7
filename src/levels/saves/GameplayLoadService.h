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
  // A level that cannot go on gives back what it had put at risk.
  bool TryLoadLastLevelData() const;
  // For a level that will not go on: gives back what it had put at risk.
  void RescueContinuousEventStates() const;
  void ClearSaveData();

  // The board stands; this brings back the tray, the time and the rest.
  Routine LoadGameState();

 private:
  std::shared_ptr<const game::GameplaySaveData> _saveData;
};
}  // namespace game
