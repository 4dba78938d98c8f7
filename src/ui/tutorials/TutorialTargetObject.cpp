/*
 * Splits the motion over nested parts: the container goes to the target, the pivot turns, and the
 * moving part swings or travels. One looping tween at a time is kept in _sequence, and killing it
 * puts the moving part back where its loop began.
 */
#include "ui/tutorials/TutorialTargetObject.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(TutorialTargetObject);
COMPONENT(TutorialTargetWithImage);

void TutorialTargetObject::SetTarget(Vec3 position, float rotation, bool startMoveAnimation) {
  SetPosition(position);
  Turn(rotation);
  // A loop that already runs goes on at the new place, so SetTarget can be called repeatedly
  // without stacking tweens.
  if (startMoveAnimation && !_sequence.IsActive()) StartMoveSequence();
}
void TutorialTargetObject::Turn(float rotation) {
  _pivot->SetLocalEuler({0, 0, rotation});
  _spriteRenderer->SetFlipX(rotation > 0);
}
void TutorialTargetObject::SetScale(float scale) {
  _target->SetLocalScale(scale);
}

// The resting place is captured before the tween moves anything; without it, a kill in mid-swing
// would leave the part off its place.
void TutorialTargetObject::StartMoveSequence() {
  _sequence = Tween::MoveLocalTo(*_target, Axis::Y, -0.6f, 0.42f)
                  .SetRelative()
                  .SetEase(Ease::InOutSine)
                  .SetLoops(-1, Loop::ThereAndBack)
                  .OnKill({this, [this, place = _target->LocalPosition()] { _target->SetLocalPosition(place); }});
}
Tween TutorialTargetObject::MoveTo(Vec3 position, float duration) {
  _sequence.Kill();
  return Tween::MoveLocalTo(*_container, WorldToPlanePosition(position), duration).SetEase(Ease::InOutSine);
}
void TutorialTargetObject::SetFreeMoveBetween(Vec3 from, Vec3 to, float duration, float rotation,
                                              float handLengthOffset, Loop loopType) {
  // Must come first: the old loop's OnKill resets the moving part and would otherwise overwrite
  // the new start.
  _sequence.Kill();
  SetPosition(from);
  Turn(rotation);
  const Vec3 start(0, handLengthOffset, 0);
  _target->SetLocalPosition(start);
  // Converts the goal into the pivot's space, so the pivot must already be placed and turned.
  // Unturned and unscaled, a goal 3 to the right gives (3, 0, 0), and the part goes from (0, -1.2,
  // 0) to (3, -1.2, 0).
  const Vec3 way = _pivot->ToLocal(Object().ToWorld(WorldToPlanePosition(to)));
  const Sequence move =
      Sequence::Create(this).Append(Tween::MoveLocalTo(*_target, start + way, duration).SetEase(Ease::Linear));
  AddToMove(move, duration);
  _sequence = move.SetLoops(-1, loopType).OnKill({this, [this, start] { _target->SetLocalPosition(start); }});
}

void TutorialTargetWithImage::SetData(std::shared_ptr<Sprite> sprite, float alpha, float scale) {
  _image->SetSprite(std::move(sprite));
  _image->SetAlpha(alpha);
  SetScale(scale);
}
void TutorialTargetWithImage::SetScale(float scale) {
  TutorialTargetObject::SetScale(scale);
  // Cancels the scale of the hand: at 2 the picture gets 0.5. The scale must not be zero.
  _image->Object().SetLocalScale(1 / scale);
}
// A later SetScale replaces this size.
void TutorialTargetWithImage::SetImageLossyScale(Vec3 desiredWorldScale) {
  _image->Object().SetLocalScale(desiredWorldScale / _image->Object().Parent()->WorldScale());
}
Tween TutorialTargetWithImage::DoFade(float alpha, float duration) {
  return Tween::FadeTo(*_image, alpha, duration);
}
void TutorialTargetWithImage::AddToMove(const Sequence& way, float duration) {
  // The picture is half transparent midway and opaque on arrival: in a move of 2 seconds, after 1
  // and 2 seconds.
  way.Insert(0, Tween::FadeTo(*_image, 0.5f, duration / 2));
  way.Insert(duration / 2, Tween::FadeTo(*_image, 1, duration / 2));
}
}  // namespace game
