#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// The button that leads into the next level. Rewards for it fly here. Each kind of level has its own.
class PlayButtonContainerBase : public Component {
 public:
  void Destroyed() override { _playButtonHitSequence.Kill(); }
  // Something lands on the button.
  void PlayHitAnimation(bool playHitParticle);

 protected:
  void Initialize();
  virtual void ShowPrelevelDialog() = 0;

 private:
  void OnPlayButtonClicked();

  Ref<SceneObject> _playButtonTransform, _playButtonTextTransform;
  Ref<ActionButton> _actionButton;
  Ref<ParticleSystem> _hitParticle;
  Sequence _playButtonHitSequence;
  FIELDS(Component, _playButtonTransform, _playButtonTextTransform, _actionButton, _hitParticle)
};

// For match levels.
class DefaultPlayButtonContainer final : public PlayButtonContainerBase {
 public:
  void Initialize(int difficulty);

 private:
  void ShowPrelevelDialog() override;

  Ref<TextRenderer> _levelText;
  int _difficulty = 0;
  FIELDS(PlayButtonContainerBase, _levelText)
};
}  // namespace game
