#pragma once
#include "engine/scene/Component.h"

namespace engine {
// A rectangle around an object's place, in its own units: the size of texts, panels and rows. Sizes can follow the
// parent's rectangle; nothing is laid out by itself.
class RectFrame : public Component {
 public:
  // The rectangle in local units; the object's place is the point at `Pivot`.
  Rect LocalRect() const;
  Vec2 Size() const;
  void SetSize(Vec2 size);
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot) { _pivot = pivot; }
  // Where the edges hang on the parent's rectangle, from 0 to 1; equal ones give a fixed size.
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 delta) { _sizeDelta = delta; }
  // From the anchors' point to the object's place; another view of the local position.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);

 private:
  Vec2 AnchorPoint() const;
  Rect ParentRect() const;

  Vec2 _anchorMin{0.5f}, _anchorMax{0.5f}, _pivot{0.5f}, _sizeDelta{1};
  FIELDS(Component, _anchorMin, _anchorMax, _pivot, _sizeDelta)
};
}  // namespace engine
