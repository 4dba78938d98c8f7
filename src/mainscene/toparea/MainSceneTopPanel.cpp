/*
 * Places the row of panels at the top of the screen, initializes them and passes sorting changes
 * on to them. Resize() works everything out anew from CameraService and keeps no state, so it can
 * be called again whenever the screen changes. The accessors dereference their fields without a
 * check, so these must be set.
 */
#include "mainscene/toparea/MainSceneTopPanel.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "mainscene/toparea/SettingsPanel.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(MainSceneTopPanel);

LifePanel& MainSceneTopPanel::Lives() const {
  return *_lifePanel;
}
MainSceneCoinPanel& MainSceneTopPanel::Coins() const {
  return *_coinPanel;
}
ProfilePanel& MainSceneTopPanel::Profile() const {
  return *_profilePanel;
}

void MainSceneTopPanel::Initialize() {
  Resize();
  _lifePanel->Initialize();
  _coinPanel->Initialize();
  _settingsPanel->Initialize();
  _profilePanel->Initialize();
}
void MainSceneTopPanel::Resize() {
  constexpr float middle = 1.35f;         // of the panels, below the edge
  constexpr float fullWidth = 10.96875f;  // of a 9:16 screen; the row gets smaller for narrower ones
  // Example: if the offset top position is 10, the row's middle lies at 10 - 1.35 = 8.65.
  Object().SetLocalPosition({0, GetTopPositionWithAreaOffset() - middle, 0});
  // A screen 8.775 wide gives 8.775 / 10.96875 = 0.8; wider screens than fullWidth stay at 1, so
  // the row never grows.
  Object().SetLocalScale(std::min(CameraService::Instance().ScreenWidth() / fullWidth, 1.f));
}
float MainSceneTopPanel::GetTopPositionWithAreaOffset() {
  constexpr float safeAreaOffset = 0.1f;
  return CameraService::Instance().GetTopPosition(true) + safeAreaOffset;
}

// The profile panel is not among those moved. ChangeLifePanelSorting() exists separately for
// callers that want the lives alone on top.
void MainSceneTopPanel::ChangeTopPanelSorting(bool bringForward, int sortingOrder) {
  ChangeLifePanelSorting(bringForward, sortingOrder);
  _coinPanel->ChangeSortingLayer(bringForward, sortingOrder);
  _settingsPanel->ChangeSortingLayer(bringForward, sortingOrder);
}
void MainSceneTopPanel::ChangeLifePanelSorting(bool bringForward, int sortingOrder) {
  _lifePanel->ChangeSortingLayer(bringForward, sortingOrder);
}
}  // namespace game
