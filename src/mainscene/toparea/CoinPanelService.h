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

 private:
  std::vector<Ref<CoinPanel>> _coinPanels;
};
}  // namespace game
