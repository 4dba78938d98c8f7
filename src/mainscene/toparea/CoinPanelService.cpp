/*
 * Keeps references to the registered coin counters and refreshes them together; entries whose
 * panel is gone are skipped, and dropped at the next registration.
 */
#include "mainscene/toparea/CoinPanelService.h"

#include "mainscene/toparea/CoinPanel.h"

namespace game {
void CoinPanelService::Register(CoinPanel& panel) {
  std::erase_if(_coinPanels, [](const auto& known) { return !known; });
  _coinPanels.push_back(&panel);
}
void CoinPanelService::UpdateCoinViews() {
  for (const auto& panel : _coinPanels)
    if (panel) panel->RefreshViewWithoutDelayedCoins();
}
}  // namespace game
