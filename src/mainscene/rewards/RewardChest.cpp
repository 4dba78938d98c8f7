#include "mainscene/rewards/RewardChest.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(RewardChest);

Sequence RewardChest::Appear() {
  constexpr float popSeconds = 0.35f, jumpSeconds = 0.683f, rest = 0.2f, height = 6;
  _hasAppeared = true;
  SceneObject& chest = Object();
  chest.SetActive(true);
  const Vec3 scale = chest.LocalScale(), place = chest.Position();
  if (!_from) {
    chest.SetLocalScale(0);
    return Sequence::Create(this).Append(Tween::ScaleTo(chest, scale, popSeconds).SetEase(Ease::OutBack));
  }
  const Vec3 above = *_from + Vec3(0, height, 0);
  chest.SetPosition(*_from);
  chest.SetLocalScale(scale * 0.5f);
  AudioService::Instance().Play(AudioTag::Chest_Jump);
  return Sequence::Create(this)
      .Append(Tween::Follow(chest, BezierUtils::CalculateCubicBezierPath(*_from, above, place, 40), jumpSeconds)
                  .SetEase(Ease::InOutSine))
      .Join(Tween::ScaleTo(chest, scale, jumpSeconds))
      .Interval(rest);
}

void RewardChest::Open(Callback<> onOpened) {
  const auto jump = [this] {
    _lid->SetActive(false);
    _openLid->SetActive(true);
    _burst->Play();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
  };
  (_hasAppeared ? Sequence::Create(this) : Appear())
      .Call([] { AudioService::Instance().Play(AudioTag::Chest_Claim); })
      .Append(Tween::ShakeTurn(*_body, {.Strength = {0, 0, 7}, .Vibrato = 16, .Randomness = 0}, 0.5f))
      .Append(Tween::ScaleTo(*_body, {1.12f, 0.86f, 1}, 0.1f).SetEase(Ease::OutSine))
      .Call({this, jump})
      .Call(std::move(onOpened))
      .Append(Tween::ScaleTo(*_body, {0.94f, 1.1f, 1}, 0.1f).SetEase(Ease::OutSine))
      .Append(Tween::ScaleTo(*_body, 1, 0.2f).SetEase(Ease::OutBack));
}
}  // namespace game
