#pragma once
#include "engine/tweens/Tween.h"
#include "mainscene/pages/MenuPage.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class DefaultPlayButtonContainer;
class HomePageCrateController;
class MainSceneTopPanel;
class PlayButtonContainerBase;

// The page on which the player lands: the crate that is the next level, and the button that leads into it.
class HomePage final : public MenuPage {
 public:
  void Initialize() override;
  void Resize() override;

  MainSceneTopPanel& TopPanel() const;
  // The play button of the next level, of whatever kind that level is.
  PlayButtonContainerBase& PlayButton() const;
  DefaultPlayButtonContainer& MatchPlayButton() const;
  HomePageCrateController& Crate() const;
  // Called when the player skips a waiting level of another kind. Its mode has marked that level as seen.
  void OnOtherLevelSkipped();
  // How high the middle of the play button stands.
  static float PlayButtonY();
  // Where rewards for the next level fly to.
  Vec3 GetPlayButtonPosition() const;
  // By how much the background is enlarged.
  float ScaleRatio() const { return _scaleRatio; }

  // The crate of the won level goes through the floor, and that of the next one takes its place.
  void PlayNextLevelSequence();
  // Sets the speed of that sequence.
  void SetCrateAnimationMultiplier(float multiplier);

 private:
  void PrepareCrate();
  void TryShowOtherPlayButton();

  Ref<MainSceneTopPanel> _topPanel;
  Ref<SceneObject> _backgroundContainer;
  Ref<SpriteRenderer> _background, _backgroundSides;  // the second one for screens wider than a tablet's
  Ref<DefaultPlayButtonContainer> _playButton;
  Ref<HomePageCrateController> _crate;
  Ref<ParticleSystem> _smokeParticle;
  Ref<PlayButtonContainerBase> _otherPlayButton;  // replaces _playButton while a level of another kind comes next
  float _scaleRatio = 1;
  float _crateAnimationMultiplier = 1;
  Sequence _nextLevelSequence;
  FIELDS(MenuPage, _topPanel, _backgroundContainer, _background, _backgroundSides, _playButton, _crate, _smokeParticle)
};
}  // namespace game
