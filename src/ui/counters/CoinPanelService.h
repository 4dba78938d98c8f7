#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class CoinPanel;

// All counters of coins that are there.
class CoinPanelService final : public Service<CoinPanelService, ServiceScopeType::ApplicationScope> {
 public:
  void Register(CoinPanel& panel);
  // They show all coins, also those that still fly to one of them.
  void UpdateCoinViews();
  // The counter of the open scene itself, which the one over its dialogs covers; null where the scene has none.
  CoinPanel* SceneCounter() const;
  void SetSceneCounter(CoinPanel& panel);

 private:
  std::vector<Ref<CoinPanel>> _coinPanels;
  Ref<CoinPanel> _sceneCounter;
};
}  // namespace game
