#pragma once
#include "engine/scene/Component.h"

namespace engine {
// The rectangle of an object, in its local units. It is the size of texts, panels and rows. It can follow the rectangle
// of the parent, but it never moves other objects.
class RectFrame : public Component {
 public:
  // The rectangle in local units; the object's place is the point at `Pivot`.
  Rect LocalRect() const;
  Vec2 Size() const;
  void SetSize(Vec2 size);
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot) { _pivot = pivot; }
  // The points of the parent's rectangle that the edges follow, from 0 to 1. When both are equal, the size is fixed.
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 delta) { _sizeDelta = delta; }
  // The way from the anchors to the object. It is the local position, seen from another point.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);

 private:
  Vec2 AnchorPoint() const;
  Rect ParentRect() const;

  Vec2 _anchorMin{0.5f}, _anchorMax{0.5f}, _pivot{0.5f}, _sizeDelta{1};
  FIELDS(Component, _anchorMin, _anchorMax, _pivot, _sizeDelta)
};
}  // namespace engine
