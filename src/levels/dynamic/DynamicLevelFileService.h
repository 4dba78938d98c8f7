#pragma once
#include "foundation/containers/PriorityQueue.h"
#include "foundation/scopes/Service.h"
#include "levels/dynamic/LevelBundle.h"

namespace game {
// Keeps downloaded levels: a file for each, and a row that says which one it is. A worker writes a file under another
// name. It gets its own name in the same moment as its row, so that the old level is loaded or the new one, but no
// mixture.
class DynamicLevelFileService final : public Service<DynamicLevelFileService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DeletionLimit = 10;

  void AddLevelsToWriteQueue(std::vector<DynamicLevelConfigData> levels);
  // How many levels are still only in memory.
  int WaitingLevelCount() const { return _waiting.Count() + _isWriting; }

  // Deletes levels that lie well behind the player, a few each time.
  static void OnMainSceneInitialize();
  // Deletes a downloaded level, so that the shipped one is played again.
  static void DeleteLevel(int levelNo);

 private:
  Routine WriteLevels();

  PriorityQueue<DynamicLevelConfigData> _waiting;
  bool _isWriting = false;
  Task _writing;
};
}  // namespace game
