#include "mainscene/rewards/RewardChest.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(RewardChest);

void RewardChest::Open(Callback<> onOpened) {
  SceneObject& chest = Object();
  const Vec3 scale = chest.LocalScale();
  const auto jump = [this] {
    _lid->SetActive(false);
    _openLid->SetActive(true);
    _burst->Play();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
  };
  chest.SetLocalScale(0);
  Sequence::Create(this)
      .Append(Tween::ScaleTo(chest, scale, 0.35f).SetEase(Ease::OutBack))
      .Call([] { AudioService::Instance().Play(AudioTag::Chest_Claim); })
      .Append(Tween::ShakeTurn(*_body, {.Strength = {0, 0, 7}, .Vibrato = 16, .Randomness = 0}, 0.5f))
      .Append(Tween::ScaleTo(*_body, {1.12f, 0.86f, 1}, 0.1f).SetEase(Ease::OutSine))
      .Call({this, jump})
      .Call(std::move(onOpened))
      .Append(Tween::ScaleTo(*_body, {0.94f, 1.1f, 1}, 0.1f).SetEase(Ease::OutSine))
      .Append(Tween::ScaleTo(*_body, 1, 0.2f).SetEase(Ease::OutBack));
}
}  // namespace game
