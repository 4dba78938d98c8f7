#pragma once
#include "engine/core/Callback.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
struct RewardData;
class StickerRewardDisplay;

// One of the gifts on the board of the daily bonus, with what is in it.
class DailyBonusGift final : public Component {
 public:
  // `onOpen` is called when the player opens the gift. Without it the gift is open already.
  void Initialize(const RewardData& reward, Callback<> onOpen);
  SceneObject& Reward() const;
  // A pencil draws a ring around one of the three that have won.
  void PlaySelectSequence(float delay);
  void Destroyed() override;

 private:
  void Unwrap();

  Ref<ActionButton> _button;
  Ref<SceneObject> _wrapping;
  Ref<StickerRewardDisplay> _reward;
  Ref<SpriteRenderer> _ring;
  Ref<ParticleSystem> _touchParticle;
  Sequence _fall, _select;
  FIELDS(Component, _button, _wrapping, _reward, _ring, _touchParticle)
};
}  // namespace game
