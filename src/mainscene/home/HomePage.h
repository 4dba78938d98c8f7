#pragma once
#include "mainscene/pages/MenuPage.h"

namespace game {
class DefaultPlayButtonContainer;
class MainSceneTopPanel;

// The page on which the player lands: the loom, and the button that leads into the next level.
class HomePage final : public MenuPage {
 public:
  void Initialize() override;
  void Resize() override;

  MainSceneTopPanel& TopPanel() const;
  DefaultPlayButtonContainer& PlayButton() const;
  // Where rewards for the next level fly to.
  Vec3 GetPlayButtonPosition() const;

 private:
  Ref<MainSceneTopPanel> _topPanel;
  Ref<SceneObject> _backgroundContainer;
  Ref<SpriteRenderer> _background, _backgroundSides;  // the second one for screens wider than a tablet's
  Ref<DefaultPlayButtonContainer> _playButton;
  FIELDS(MenuPage, _topPanel, _backgroundContainer, _background, _backgroundSides, _playButton)
};
}  // namespace game
