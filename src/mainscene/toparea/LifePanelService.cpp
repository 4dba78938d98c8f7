/*
 * Lets a heart's arrival at one life panel redraw the other registered ones too; references to
 * panels that are gone are skipped.
 */
#include "mainscene/toparea/LifePanelService.h"

#include "mainscene/toparea/LifePanel.h"

namespace game {
void LifePanelService::Register(LifePanel& panel) {
  _lifePanels.push_back(&panel);
}
void LifePanelService::UpdateLifeViewsExceptCaller(const LifePanel& caller) {
  for (const auto& panel : _lifePanels)
    if (panel && panel.Get() != &caller) panel->UpdateRemainingTime();
}
}  // namespace game
