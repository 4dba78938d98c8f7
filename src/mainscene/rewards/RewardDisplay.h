#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class AudioSource;
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class PackContentsView;
class TypesetterTemplate;

// One reward as the player sees it: a large picture, and how much of it there is. Dialogs lay them out, and from there
// they fly to where they are counted (RewardCollectAnimationController). The template is "Dialogs/RewardDisplay".
class RewardDisplay final : public Component {
 public:
  // With `Tooltip`, card packs show how many cards they have, and lead to more about them.
  enum class VisualStyle { Default, DetailedSprite, Tooltip };

  void SetRewardData(const RewardData& reward, VisualStyle style = VisualStyle::Default);
  const RewardData& Reward() const { return _reward; }
  Vec3 RewardIconPosition() const;

  // In addition to the scale of the object, which belongs to the code that moves it.
  void SetScale(float scale);
  void SetSorting(SortingLayer layer, int order);
  void SetAlpha(float alpha);
  void SetMaskInteraction(MaskInteraction interaction);

  // Rays behind it while it is shown, sparks behind it while it flies.
  void ShowRays(bool show);
  void PlayTrailParticle(bool play);
  void PlayRewardAudio();
  void StopAudio();

  // Shows the reward, which jumps to the local position `to` and grows a little too large on the way.
  Sequence CreateAppearSequence(Vec3 to, float scale);
  // Shrinks and fades the reward, and then destroys it.
  Sequence CreateDisappearSequence(float seconds);
  void Destroyed() override { StopAudio(); }

 private:
  Ref<TypesetterTemplate> _amountText;
  Ref<SceneObject> _scaleContainer;
  Ref<SpriteRenderer> _rewardIcon;
  Ref<SceneObject> _rays;
  Ref<ParticleSystem> _trailParticle;
  Ref<AudioSource> _audioSource;
  RewardData _reward;
  Ref<PackContentsView> _packContents;  // only for a card pack with VisualStyle::Tooltip
  FIELDS(Component, _amountText, _scaleContainer, _rewardIcon, _rays, _trailParticle, _audioSource)
};
}  // namespace game
