/*
 * Drives the sand through a material value that runs from 0 to 1, then turns the container by half
 * a circle and starts over. Each round is a new sequence started from the end of the last one, so
 * the fill time can differ between rounds.
 */
#include "ui/HourGlassAnimation.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
COMPONENT(FlashDealHourGlassAnimation);

void HourGlassAnimation::Initialize() {
  _sequence.Kill();
  ResetValues();
  // GetFillTime may ask a timer that is set up only later in this frame.
  _sequence = Sequence::Create(this).Interval(1.f / 60).OnComplete({this, [this] { PlayLoopAnimation(); }});
}

void HourGlassAnimation::ResetValues() {
  _container->SetLocalRotation(Quat(1, 0, 0, 0));
  _fillTop->OwnMaterial().Set("_Flip", 0.f);
  _fillBottom->OwnMaterial().Set("_Flip", 1.f);
  SetRatio(0);
}
void HourGlassAnimation::SetRatio(float ratio) {
  static const Property property("_Ratio");
  _ratio = ratio;
  for (const auto& sand : {_fillTop, _fillBottom}) sand->OwnMaterial().Set(property, ratio);
}

void HourGlassAnimation::PlayLoopAnimation() {
  _sequence.Kill();
  const Tween sand =
      Tween::To(this, [this] { return _ratio; }, [this](float ratio) { SetRatio(ratio); }, 1, GetFillTime());
  // After the half turn, the rotation and the ratio go back to their start in one step, ready for
  // the next round.
  const auto beginAnew = [this] {
    ResetValues();
    PlayLoopAnimation();
  };
  _sequence = Sequence::Create(this)
                  .Append(sand.SetEase(Ease::InSine))
                  .Append(Tween::TurnLocalTo(*_container, FromEuler({0, 0, -180}), 0.285f).SetEase(Ease::InOutSine))
                  .OnComplete({this, beginAnew});
}

void FlashDealHourGlassAnimation::Finish() {
  ResetValues();
  // Paused after the reset, so the running sequence cannot move the sand away from its start.
  OnGameTimerStopped(true);
}
}  // namespace game
