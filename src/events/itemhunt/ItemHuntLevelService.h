#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Counts what leaves the board in a level, and shows the number above it. The number waits for items that are still
// flying.
class ItemHuntLevelService final : public Service<ItemHuntLevelService, ServiceScopeType::LevelSessionScope> {
 public:
  // Does nothing outside of levels. A resumed level keeps what was found before.
  static void TryBegin();
  // Needs the pictures of the event, which may come later.
  static void TryShowCounter();

 private:
  void ShowCounter();
  void UpdateCounter() const;

  int _onItsWay = 0;
  bool _isCounting = false, _isShown = false;
  Subscription _collected, _arrived;
};

struct ItemHuntUtils {
  // Blue while everything counts several times.
  static void SetCounterTextColor(engine::TextRenderer& text, bool isBoosted);
};
}  // namespace game
