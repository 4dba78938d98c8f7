#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class LifePanel;
class MainSceneCoinPanel;
class ProfilePanel;
class SettingsPanel;

// The upper edge of the home screen: who plays, his lives and coins, and the way to the settings.
class MainSceneTopPanel final : public Component {
 public:
  void Initialize();
  // Fits the panel to the screen as it is now.
  void Resize();

  LifePanel& Lives() const;
  MainSceneCoinPanel& Coins() const;
  ProfilePanel& Profile() const;

  // Lifts the panels above a dialog that covers them, or puts them back with the negative order.
  void ChangeTopPanelSorting(bool bringForward, int sortingOrder);
  void ChangeLifePanelSorting(bool bringForward, int sortingOrder);
  // Where the screen's safe area ends for this panel.
  static float GetTopPositionWithAreaOffset();

 private:
  Ref<LifePanel> _lifePanel;
  Ref<MainSceneCoinPanel> _coinPanel;
  Ref<SettingsPanel> _settingsPanel;
  Ref<ProfilePanel> _profilePanel;
  FIELDS(Component, _lifePanel, _coinPanel, _settingsPanel, _profilePanel)
};
}  // namespace game
