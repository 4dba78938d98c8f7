#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "levels/NextLevel.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class PlayButtonSuperBallAnimatorController;

// The button that leads into the next level. Rewards for it fly here. Each kind of level has its own.
class PlayButtonContainerBase : public Component {
 public:
  void Destroyed() override;
  // Called when something lands on the button.
  void PlayHitAnimation(bool playHitParticle);
  void Initialize();
  // Opens the dialog before the level.
  virtual void ShowPrelevelDialog() = 0;

 private:
  void OnPlayButtonClicked();
  void Hurry();

  Ref<SceneObject> _playButtonTransform, _playButtonTextTransform;
  Ref<ActionButton> _actionButton;
  Ref<SpriteRenderer> _face;
  Ref<ParticleSystem> _hitParticle;
  Sequence _playButtonHitSequence, _gleam;
  FIELDS(Component, _playButtonTransform, _playButtonTextTransform, _actionButton, _face, _hitParticle)
};

// The button for levels of another kind, which its mode lists:
//   const Listed<LevelPlayButton> Rescue{{LevelKind::Rescue, "UI/MainScene/RescueLevelPlayButtonContainer"}};
struct LevelPlayButton {
  LevelKind At;
  const char* Template;
};

// For match levels.
class DefaultPlayButtonContainer final : public PlayButtonContainerBase {
 public:
  void Initialize(int difficulty);
  void ShowPrelevelDialog() override;
  PlayButtonSuperBallAnimatorController& SuperBall() const;

 private:
  Ref<TextRenderer> _levelText;
  Ref<PlayButtonSuperBallAnimatorController> _superBall;
  int _difficulty = 0;
  FIELDS(PlayButtonContainerBase, _levelText, _superBall)
};
}  // namespace game
