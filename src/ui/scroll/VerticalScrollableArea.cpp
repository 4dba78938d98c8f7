/*
 * Gives a scroll area its vertical axis: the two end positions, the finger factor, and movements
 * to a side or an entry. The base class drags, throws and slides the content between these ends,
 * and PoolableScrollableArea passes each OnScroll on to its content.
 */
#include "ui/scroll/VerticalScrollableArea.h"

#include <cmath>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(VerticalScrollableArea);
COMPONENT(VerticalScrollableMaskArea);
COMPONENT(PoolableScrollableArea);
COMPONENT(VerticalPoolableScrollableMaskArea);

float VerticalScrollableArea::BottomSlideAnchorPosition() const {
  return _boxCollider->Size().y / 2 + WindowCentre().y + _externalBottomOffset;
}
float VerticalScrollableArea::TopSlideAnchorPosition() const {
  const float end = _externalTopOffset + WindowCentre().y + _content->GetHeight() - _boxCollider->Size().y / 2;
  // With a window 10 high around 0 and no offsets, the low end is 5. Content of 30 ends at 25;
  // content of 4 would give -1 and is raised to 5, as std::clamp needs ordered bounds.
  return std::max(end, BottomSlideAnchorPosition());
}
// A finger that moves up the screen moves further along a tilted board.
float VerticalScrollableArea::FingerFactor() const {
  const float forward = glm::normalize(InputListener::Direction()).z;
  // Looking straight along z gives 1, a tilt of 45 degrees gives 2.
  return std::tan(std::acos(std::clamp(forward, -1.f, 1.f))) + 1;
}

void VerticalScrollableArea::ScrollContentToSide(float duration, bool toTop, Callback<> onComplete, Ease ease) {
  MoveToEnd(toTop ? BottomSlideAnchorPosition() : TopSlideAnchorPosition(), duration, std::move(onComplete), ease);
}
void VerticalScrollableArea::ScrollContentToEntry(float duration, int index, Ease ease) {
  // An entry at y -120 needs the content at 120 for its middle to reach 0 in the parent's space.
  ScrollContentToPosition(duration, -_content->EntryPosition(index).y, ease);
}
float VerticalScrollableArea::FitHeight(const std::vector<Ref<RectFrame>>& around) {
  auto& window = *Object().Get<RectFrame>();
  const float spare = window.Size().y - _content->GetHeight();
  if (spare <= 0) return 0;
  const auto shorten = [spare](RectFrame& frame) {
    frame.SetSize(frame.Size() - Vec2(0, spare));
    frame.Object().SetLocalPosition(frame.Object().LocalPosition() + Vec3(0, spare / 2, 0));
  };
  shorten(window);
  for (const auto& frame : around) shorten(*frame);
  SceneObject& dialog = *Object().Parent();
  // The frames lose height only at their lower edge, so with 6 to spare the dialog goes down by 3.
  dialog.SetLocalPosition(dialog.LocalPosition() - Vec3(0, spare / 2, 0));
  return spare;
}

void PoolableScrollableArea::Created() {
  VerticalScrollableArea::Created();
  _scrolled = OnScroll.Subscribe({this, [this](float, bool) { _content->OnScroll(); }});
}
}  // namespace game
