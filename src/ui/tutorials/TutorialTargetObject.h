#pragma once
#include <memory>

#include "engine/tweens/Tween.h"
#include "ui/tutorials/TutorialObject.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
// A hand or an arrow that points upwards at something and moves to and fro.
class TutorialTargetObject : public TutorialObject {
 public:
  // Points at `position`, turned by `rotation` degrees.
  void SetTarget(Vec3 position, float rotation, bool startMoveAnimation = true);
  virtual void SetScale(float scale);
  // Ends the animation, and moves to `position`.
  Tween MoveTo(Vec3 position, float duration);
  // Goes again and again from one point to the other.
  void SetFreeMoveBetween(Vec3 from, Vec3 to, float duration, float rotation, Loop loopType = Loop::Restart) {
    SetFreeMoveBetween(from, to, duration, rotation, HandLengthOffset(), loopType);
  }
  void SetFreeMoveBetween(Vec3 from, Vec3 to, float duration, float rotation, float handLengthOffset, Loop loopType);
  void Destroyed() override { _sequence.Kill(); }

 protected:
  virtual float HandLengthOffset() const { return -1.2f; }
  // Adds what else changes during each move.
  virtual void AddToMove(const Sequence&, float) {}
  Ref<SceneObject> _target;  // the part that moves

 private:
  void Turn(float rotation);
  void StartMoveSequence();

  Ref<SceneObject> _pivot;  // the part that turns
  Ref<SpriteRenderer> _spriteRenderer;
  Tween _sequence;
  FIELDS(TutorialObject, _target, _pivot, _spriteRenderer)
};

// A hand that carries a picture.
class TutorialTargetWithImage final : public TutorialTargetObject {
 public:
  void SetData(std::shared_ptr<Sprite> sprite, float alpha, float scale);
  // Scales only the hand; the picture keeps its size.
  void SetScale(float scale) override;
  // How large the picture is in the world.
  void SetImageLossyScale(Vec3 desiredWorldScale);
  Tween DoFade(float alpha, float duration);

 private:
  // The picture hangs 1 above the part that moves, and comes nearer when that is scaled.
  float HandLengthOffset() const override { return -_target->LocalScale().y; }
  void AddToMove(const Sequence& way, float duration) override;
  Ref<SpriteRenderer> _image;
  FIELDS(TutorialTargetObject, _image)
};
}  // namespace game
