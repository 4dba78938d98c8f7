/*
 * Stacks rows downwards from y 0 and keeps their total height in _contentSize, from which the area
 * derives its ends. The closing-up animation in _removal holds target positions that were computed
 * from one layout, so code that needs final positions completes it first.
 */
#include "ui/scroll/VerticalDefaultScrollContent.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "foundation/logging/LogManager.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(VerticalDefaultScrollContent);

static float HeightOf(const RectFrame& child) {
  return child.Size().y * child.Object().LocalScale().y;
}

void VerticalDefaultScrollContent::Started() {
  if (_scrollToTopOnStart) GetScrollableArea()->ScrollContentToStart();
}
void VerticalDefaultScrollContent::Destroyed() {
  _removal.Kill();
}

void VerticalDefaultScrollContent::Append(RectFrame& child) {
  // A row's position is its middle: with 100 already used, a row of 40 goes to y -120 and the size
  // becomes 140.
  const float height = HeightOf(child);
  child.Object().SetLocalPosition({0, -(_contentSize + height / 2), 0});
  _contentSize += height;
}
void VerticalDefaultScrollContent::AddChild(RectFrame& child, int index) {
  if (index >= 0) _removal.Complete();  // it would move rows to where they no longer belong
  if (index < 0 || index >= ChildCount()) {
    _children.push_back(&child);
    return Append(child);
  }
  _children.insert(_children.begin() + index, &child);
  _contentSize = 0;
  for (const auto& each : _children) Append(*each);
}

// Visible rows move up one after another; the others jump.
void VerticalDefaultScrollContent::RemoveChild(RectFrame& child, bool withAnimation, Callback<> onComplete) {
  const float height = HeightOf(child);
  // An unknown child changes nothing, and onComplete is not called for it, nor for a removal
  // without animation.
  if (std::erase(_children, &child) == 0) return;
  _contentSize -= height;
  if (!withAnimation) return;
  _removal.Complete();  // the positions that are read below must be final
  const float gone = child.Object().LocalPosition().y;
  // Two rows beyond the last one inside also count as seen, because they may slide into sight:
  // with last index 4, these are rows 0 to 6.
  const int firstUnseen = GetLastIndex() + 3;
  _removal = Sequence::Create(this).OnKill(std::move(onComplete));
  float delay = 0, duration = 0.14f;
  for (int i = 0; i < ChildCount(); ++i) {
    SceneObject& row = _children[size_t(i)]->Object();
    const float place = row.LocalPosition().y;
    if (place >= gone) continue;
    const bool isSeen = i < firstUnseen;
    // The first row moves from 0 to 0.14 seconds, the second from 0.05 to 0.21, the third from 0.1
    // to 0.28.
    _removal.Insert(isSeen ? delay : 0,
                    Tween::MoveLocalTo(row, Axis::Y, place + height, isSeen ? duration : 0).SetEase(Ease::InQuad));
    delay += 0.05f;
    duration += 0.02f;
  }
  // _contentSize has already shrunk, so the area can slide to its new end while the rows still
  // close up.
  GetScrollableArea()->ReturnToEnd();
}

void VerticalDefaultScrollContent::RemoveAllChildren(bool destroy) {
  _removal.Kill();
  if (destroy)
    for (const auto& child : _children) {
      if (child)
        child->Object().DestroyNow();
      else
        LogManager::ReportError(LogTag::Engine, "A row of a list was destroyed before it was removed");
    }
  _children.clear();
  _contentSize = 0;
}
void VerticalDefaultScrollContent::ReplaceChild(RectFrame& child, RectFrame& newChild) {
  // The position copied below must be final, since the sequence would go on moving the old row and
  // not the new one.
  _removal.Complete();
  const auto place = std::ranges::find(_children, &child);
  if (place == _children.end()) return LogManager::LogError(LogTag::Engine, "Target child not found in the list!");
  newChild.Object().SetLocalPosition(child.Object().LocalPosition());
  *place = &newChild;
  child.Object().Destroy();
}

// An index outside the list throws; a negative one becomes a huge size_t and throws too.
Vec2 VerticalDefaultScrollContent::EntryPosition(int index) const {
  return _children.at(size_t(index))->Object().LocalPosition();
}

// Whether the lower edge of the child is not below that of the window.
bool VerticalDefaultScrollContent::IsInside(const RectFrame& child) const {
  const BoxCollider& window = GetScrollableArea()->Window();
  const float edge = GetScrollableArea()->Object().Position().y + window.Center().y - window.Size().y / 2;
  constexpr float rounding = 0.001f;
  return edge <= child.Object().Position().y - child.Size().y / 2 + rounding;
}
int VerticalDefaultScrollContent::GetLastIndex() const {
  // Relies on the rows being ordered from top to bottom. Rows that have left over the upper edge
  // still count as inside; if the first row is already outside, the result is -1.
  const auto outside = std::ranges::find_if(_children, [this](const auto& child) { return !IsInside(*child); });
  return int(outside - _children.begin()) - 1;
}
}  // namespace game
