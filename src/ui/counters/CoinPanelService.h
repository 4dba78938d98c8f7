#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class CoinPanel;

// Knows all coin counters.
class CoinPanelService final : public Service<CoinPanelService, ServiceScopeType::ApplicationScope> {
 public:
  void Register(CoinPanel& panel);
  // Makes all counters show every coin that the player has, also those that still fly to one of them.
  void UpdateCoinViews();
  // The coin counter of the open scene itself, which the counter above the dialogs covers. Null if the scene has none.
  CoinPanel* SceneCounter() const;
  void SetSceneCounter(CoinPanel& panel);

 private:
  std::vector<Ref<CoinPanel>> _coinPanels;
  Ref<CoinPanel> _sceneCounter;
};
}  // namespace game
