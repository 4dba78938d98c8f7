#include "ui/counters/CoinPanelService.h"

#include "ui/counters/CoinPanel.h"

namespace game {
void CoinPanelService::Register(CoinPanel& panel) {
  std::erase_if(_coinPanels, [](const auto& known) { return !known; });
  _coinPanels.push_back(&panel);
}
void CoinPanelService::UpdateCoinViews() {
  for (const auto& panel : _coinPanels)
    if (panel) panel->RefreshViewWithoutDelayedCoins();
}
CoinPanel* CoinPanelService::SceneCounter() const {
  return _sceneCounter.Get();
}
void CoinPanelService::SetSceneCounter(CoinPanel& panel) {
  _sceneCounter = &panel;
}
}  // namespace game
