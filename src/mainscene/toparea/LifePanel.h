#pragma once
#include "engine/core/Event.h"
#include "player/DelayedRewardService.h"
#include "ui/counters/TopAreaPanel.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// How many lives the player has, and when the next one comes. Lives that still fly towards it are not counted yet.
class LifePanel final : public TopAreaPanel {
 public:
  void Initialize();
  void UpdateRemainingTime();

  // Lets a heart fly from `startPosition` to the panel. Its lives are counted when it arrives.
  // `claimUnlimitedLifeAmount` is in seconds.
  void PlayLifeCollectSequence(Vec3 startPosition, int claimUnlimitedLifeAmount, int amount);
  // Called when a heart arrives.
  void PlayHitAnimation();
  // Called when a level begins. The life that it has cost is still shown until the home screen is gone. If the level
  // cannot be opened, the next home screen shows the lives that are left.
  void KeepShowingUsedLife();
  void Destroyed() override { _usedLife.Release(); }
  Vec3 GetLifeIconPosition() const { return _lifeIcon->Position(); }

 private:
  void OnClick();
  void UpdateInboxLifeCount();

  Ref<TextRenderer> _lifeAmountText, _nextLifeTimeText, _inboxLifeAmount;
  Ref<SceneObject> _infiniteIcon, _lifeIcon, _inboxLifeIndicator;
  Ref<ParticleSystem> _heartHitParticle;
  Ref<ActionButton> _inboxButton;
  std::vector<Subscription> _subscriptions;
  DelayedRewardHold _usedLife;
  FIELDS(Component, _lifeAmountText, _nextLifeTimeText, _inboxLifeAmount, _infiniteIcon, _lifeIcon, _inboxLifeIndicator,
         _heartHitParticle, _inboxButton)
};
}  // namespace game
