/*
 * Shows one reward as picture, amount, rays and sparks, and builds the tweens that bring it in and
 * take it away. SetRewardData comes first: pack contents exist only after it, so sorting, alpha
 * and masks that are set earlier do not reach them. Movement scales the object itself, while
 * SetScale and the disappearing tween scale the container inside it, so the two factors do not
 * overwrite each other.
 */
#include "mainscene/rewards/RewardDisplay.h"

#include <AudioTags.h>

#include "collection/packs/PackContentsView.h"
#include "engine/audio/AudioSource.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplayUtils.h"
#include "player/InventoryTypeUtil.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(RewardDisplay);

void RewardDisplay::SetRewardData(const RewardData& reward, VisualStyle style) {
  _reward = reward;
  const auto& looks = RewardDisplayUtils::Instance();
  _rewardIcon->SetSprite(
      reward.IsNothing() ? nullptr : looks.GetItemSprite(reward.RewardType, style == VisualStyle::DetailedSprite));
  _amountText->SetText(RewardDisplayUtils::GetAmountText(reward));
  // New data replaces the old, so the view of an earlier pack must go before another one is made.
  if (_packContents) _packContents->Object().Destroy();
  if (style == VisualStyle::Tooltip && !reward.IsNothing() && InventoryTypeUtil::IsPackOrWildcard(reward.RewardType))
    _packContents = &PackContentsView::Create(*_scaleContainer, reward.RewardType);
}
Vec3 RewardDisplay::RewardIconPosition() const {
  return _rewardIcon->Object().Position();
}

void RewardDisplay::SetScale(float scale) {
  _scaleContainer->SetLocalScale(scale);
}
// The parts take the orders from `order` to `order + 3`. With 10, the rays are at 10, the sparks
// at 11, the picture at 12, and the amount and pack contents at 13.
void RewardDisplay::SetSorting(SortingLayer layer, int order) {
  const auto set = [&](Renderer& renderer, int above) {
    renderer.SetLayer(layer);
    renderer.SetOrder(order + above);
  };
  for (Renderer* ray : _rays->GetAllInTree<Renderer>()) set(*ray, 0);
  set(*_trailParticle, 1);
  set(*_rewardIcon, 2);
  set(*_amountText, 3);
  if (_packContents) _packContents->SetSorting(layer, order + 3);
}
// Rays and sparks keep their alpha. ShowRays and PlayTrailParticle switch them off.
void RewardDisplay::SetAlpha(float alpha) {
  if (_packContents) _packContents->SetAlpha(alpha);
  _rewardIcon->SetAlpha(alpha);
  _amountText->SetAlpha(alpha);
}
void RewardDisplay::SetMaskInteraction(engine::MaskInteraction interaction) {
  for (Renderer* renderer : Object().GetAllInTree<Renderer>()) renderer->SetMaskInteraction(interaction);
}

void RewardDisplay::ShowRays(bool show) {
  _rays->SetActive(show);
}
void RewardDisplay::PlayTrailParticle(bool play) {
  play ? _trailParticle->Play() : _trailParticle->Stop();
}
void RewardDisplay::PlayRewardAudio() {
  AudioService::Instance().PlayExternal(*_audioSource, AudioTag::Reward_Loop_Audio, false);
}
// Destroyed calls this too, so it has to work without an audio source.
void RewardDisplay::StopAudio() {
  if (_audioSource) _audioSource->Stop();
}

Sequence RewardDisplay::CreateAppearSequence(Vec3 to, float scale) {
  constexpr float overshoot = 1.1f;
  const auto appear = [this] {
    Object().SetActive(true);
    PlayTrailParticle(true);
    ShowRays(true);
  };
  // This happens while the sequence is built, not when it starts. With a `scale` of 1.35 the
  // object then grows from 0.35 to 1.485 and settles at 1.35.
  Object().SetLocalScale(0.35f);
  return Sequence::Create(this)
      .Call({this, appear})
      .Append(Tween::MoveLocalTo(Object(), Axis::X, to.x, Frames(35)).SetEase(Ease::OutSine))
      .Join(Tween::MoveLocalTo(Object(), Axis::Y, to.y, Frames(35)).SetEase(Ease::OutBack, 2.3f))
      .Join(Tween::ScaleTo(Object(), overshoot * scale, Frames(28)).SetEase(Ease::Linear))
      .Append(Tween::ScaleTo(Object(), scale, Frames(7)).SetEase(Ease::InSine));
}
// Rays and sparks stop as soon as this is called, even if the caller starts the sequence later.
// The object is gone once the sequence completes, so nobody may use it after that.
Sequence RewardDisplay::CreateDisappearSequence(float seconds) {
  ShowRays(false);
  PlayTrailParticle(false);
  return Sequence::Create(this)
      .Join(Tween::FadeTo(*_amountText, 0, seconds))
      .Join(Tween::FadeTo(*_rewardIcon, 0, seconds))
      .Join(Tween::ScaleTo(*_scaleContainer, 0, seconds))
      .OnComplete({this, [this] { Object().Destroy(); }});
}
}  // namespace game
