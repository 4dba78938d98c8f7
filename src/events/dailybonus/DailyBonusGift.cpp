#include "events/dailybonus/DailyBonusGift.h"

#include <AudioTags.h>

#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DailyBonusGift);

void DailyBonusGift::Initialize(const RewardData& reward, Callback<> onOpen) {
  _reward->SetRewardData(reward);
  _wrapping->SetActive(bool(onOpen));
  _button->SetEnabled(bool(onOpen));
  _button->AssignAction({this, [this, onOpen] {
    Unwrap();
    onOpen();
  }});
}
SceneObject& DailyBonusGift::Reward() const {
  return _reward->Object();
}
void DailyBonusGift::Destroyed() {
  _fall.Kill();
  _select.Kill();
}

// The wrapping jumps off and falls past the others, to the left or to the right.
void DailyBonusGift::Unwrap() {
  constexpr float jump = 0.16f, fall = 0.6f;
  const float side = Random::Instance().Int(0, 2) ? 1 : -1;
  SceneObject& wrapping = *_wrapping;
  _button->SetEnabled(false);
  SortingExtensions::AddSortingOffset(wrapping, 100);
  _touchParticle->Play();
  _fall = Sequence::Create(this)
              .Append(Tween::MoveLocalTo(wrapping, Axis::Y, 0.8f, jump).SetEase(Ease::OutSine))
              .Append(Tween::MoveLocalTo(wrapping, Axis::Y, -16, fall).SetEase(Ease::InSine))
              .Insert(0, Tween::MoveLocalTo(wrapping, Axis::X, 1.8f * side, jump + fall).SetEase(Ease::Linear))
              .Insert(0, Tween::TurnBy(wrapping, {0, 0, -170 * side}, jump + fall).SetEase(Ease::Linear))
              .OnComplete({&wrapping, [&wrapping] { wrapping.SetActive(false); }});
}

void DailyBonusGift::PlaySelectSequence(float delay) {
  auto& chance = Random::Instance();
  Material& pencil = _ring->OwnMaterial();
  const auto draw = [&pencil](float share) { pencil.Set("_RevealValue", share); };
  draw(0);
  _ring->Object().SetActive(true);
  _ring->Object().SetLocalRotation(FromEuler({0, 0, chance.Float(0, 359)}));
  _ring->Object().SetLocalScale({chance.Int(0, 2) ? 1.f : -1.f, 1, 1});
  const auto shown = std::make_shared<float>(0.f);
  _select.Kill();
  _select = Sequence::Create(this)
                .Interval(delay)
                .Call([] { AudioService::Instance().Play(AudioTag::Daily_Bonus_Pencil); })
                .Append(Tween::To(_ring.Get(), [shown] { return *shown; },
                                  [shown, draw](float share) { draw(*shown = share); }, 1, 0.45f)
                            .SetEase(Ease::InOutSine));
}
}  // namespace game
