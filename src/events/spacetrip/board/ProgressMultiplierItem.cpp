/*
 * Shows a multiplier that springs up where its object stands, flies along a curve to a target, and
 * there runs the callback, plays sound and haptics and destroys its object. MultipliedTextColour
 * is also used by ProgressCollectItem, so the multiplied points take the colour of their
 * multiplier.
 */
#include "events/spacetrip/board/ProgressMultiplierItem.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(ProgressMultiplierItem);

Colour MultipliedTextColour(int multiplier) {
  return multiplier == 10 ? Colour{1, 0.62f, 0.76f, 1} : Colour{0.71f, 0.94f, 0.35f, 1};
}

void ProgressMultiplierItem::Initialize(int multiplier) {
  _multiplierText->SetColour(MultipliedTextColour(multiplier));
  _multiplierText->SetText(fmt::format("x{}", multiplier));
}
void ProgressMultiplierItem::PlayCollectSequence(Vec3 target, Callback<> onComplete) {
  constexpr float leave = 0.525f, fly = 0.625f;
  const Vec3 from = Object().Position();
  // An item right of its parent's origin swings out to the left, one on the left or at 0 to the
  // right, so the curve first leads inwards from the sides.
  const float aside = Object().LocalPosition().x > 0 ? -1.85f : 1.85f;
  const auto path =
      BezierUtils::CalculateCubicBezierPath(from, from + Vec3(aside, -1.92f, 0), target - Vec3(0, 1, 0), target, 25);
  Object().SetLocalScale(0);
  // The arrival comes after 0.525 + 0.625 = 1.15 seconds. Points that ScoreView sends off at the
  // same moment need a longer delay than that, or they leave before the multiplier meets them.
  Sequence::Create(this)
      .Append(Tween::ScaleTo(Object(), 1, leave).SetEase(Ease::OutElastic))
      .Insert(leave, Tween::Follow(Object(), path, fly).SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(Object(), 1.85f, fly).SetEase(Ease::InSine))
      .OnComplete({this, [this, onComplete = std::move(onComplete)] {
    onComplete();
    AudioService::Instance().Play(AudioTag::Multiplier_Score_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
    Object().Destroy();
  }});
}
}  // namespace game
