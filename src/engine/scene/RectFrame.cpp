/*
 * Works out a rectangle from an own size plus a share of the parent's, climbing from frame to
 * frame at each call.
 */
#include "engine/scene/RectFrame.h"

#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(RectFrame);

Rect RectFrame::ParentRect() const {
  const SceneObject* parent = Object().Parent();
  const RectFrame* frame = parent ? parent->Get<RectFrame>() : nullptr;
  return frame ? frame->LocalRect() : Rect{};
}
Vec2 RectFrame::Size() const {
  if (_anchorMin == _anchorMax) return _sizeDelta;
  const Rect parent = ParentRect();
  // Anchors 0 and 1 with a delta of -20 in a parent 300 wide give 280. A parent without a frame
  // counts as 0.
  return _sizeDelta + (_anchorMax - _anchorMin) * Vec2(parent.Width, parent.Height);
}
void RectFrame::SetSize(Vec2 size) {
  // Adding the difference leaves the parent's share alone: going from 280 to 250 turns that -20
  // into -50.
  _sizeDelta += size - Size();
}
Rect RectFrame::LocalRect() const {
  const Vec2 size = Size();
  return {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
}
}  // namespace engine
