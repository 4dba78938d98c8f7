#include "levels/dialogs/BottomDialogSectionBase.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(BottomDialogSectionBase);

static constexpr float UsedRoom = 0.925f, ShowTime = 0.2f;

float BottomDialogSectionBase::GetSize() const {
  return _height * Object().LocalScale().y;
}

void BottomDialogSectionBase::Initialize(float dialogHeight) {
  const float bottom = CameraService::Instance().GetBottomPosition(false);
  const float room = (-bottom - dialogHeight) * UsedRoom;
  if (GetSize() > room) {
    _scaleMultiplier = std::max(room, 0.f) / GetSize();
    Object().SetLocalScale(_scaleMultiplier);
  }
  _viewPosition = {0, bottom, 0};
  _hidePosition = {0, bottom - GetSize(), 0};
  Object().SetLocalPosition(_hidePosition);
}

void BottomDialogSectionBase::PlayShowAnimation(float delay) {
  Object().SetLocalPosition(_hidePosition);
  _sequence.Kill();
  _sequence = Sequence::Create(this).Interval(delay).Append(
      Tween::MoveLocalTo(Object(), _viewPosition, ShowTime).SetEase(Ease::OutSine));
}
}  // namespace game
