#include "social/chat/ChatRow.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(ChatRowMotion);

static Vec3 EdgeOf(Vec2 rowSize, Direction side) {
  return DirectionExtensions::Vector3(side) * Vec3(rowSize / 2.f, 0);
}

void ChatRowMotion::Appear(Vec2 rowSize, Direction from) {
  constexpr float seconds = 0.375f;
  _moving.Kill();
  Object().SetLocalPosition(EdgeOf(rowSize, from));
  Object().SetLocalScale(Vec3(0));
  _moving = Sequence::Create(this)
                .Append(Tween::MoveLocalTo(Object(), Vec3(0), seconds).SetEase(Ease::OutCubic))
                .Join(Tween::ScaleTo(Object(), 1, seconds).SetEase(Ease::OutCubic));
}
void ChatRowMotion::Disappear(Vec2 rowSize, Direction to, Callback<> onComplete) {
  constexpr float seconds = 0.2f;
  Stop();
  _moving = Sequence::Create(this)
                .Append(Tween::MoveLocalTo(Object(), EdgeOf(rowSize, to), seconds).SetEase(Ease::OutCubic))
                .Join(Tween::ScaleTo(Object(), 0, seconds).SetEase(Ease::OutCubic))
                .OnComplete(std::move(onComplete));
}
void ChatRowMotion::Stop() {
  _moving.Kill();
  Object().SetLocalPosition(Vec3(0));
  Object().SetLocalScale(Vec3(1));
}
}  // namespace game
