#pragma once
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class ActionButton;
class IndicatorView;
class ProfileView;

// The player's own picture in the top area. It opens his profile, and says when something is new there.
class ProfilePanel final : public Component {
 public:
  void Initialize();
  // Called when a frame or badge has flown into the picture.
  void PlayHitAnimation();
  ProfileView& ActiveProfileView() const;
  void Destroyed() override { _hitSequence.Kill(); }

 private:
  void UpdateIndicator();

  Ref<ProfileView> _activeProfileView;
  Sequence _hitSequence;
  Subscription _modelChanged, _newsChanged;

  Ref<SceneObject> _profileViewContainer;
  Ref<IndicatorView> _indicator;
  Ref<ActionButton> _profileButton;
  Ref<ParticleSystem> _hitParticle;
  FIELDS(Component, _profileViewContainer, _indicator, _profileButton, _hitParticle)
};
}  // namespace game
