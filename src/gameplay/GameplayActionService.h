#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// What took items off the board.
enum class ItemCollectType { None, Match, SuperBall, LightningBoosterRocket, Magnet };

struct LevelWinData {
  int LevelDifficulty;
  int Stars;
  bool IsFirstTry;
};

// What happens in a level, item by item, for features that count along while the level is open.
class GameplayActionService final : public Service<GameplayActionService, ServiceScopeType::GameplayScope> {
 public:
  Event<LevelWinData> OnLevelWon;
  // This many items have arrived where they flew to.
  Event<int, ItemCollectType> OnItemVisuallyCollected;
  // This many items no longer count as lying on the board or in the tray; they may still be seen flying away.
  Event<int, ItemCollectType> OnItemLogicallyCollected;
};
}  // namespace game
