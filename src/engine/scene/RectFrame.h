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

 private:
  Rect ParentRect() const;

  // The points of the parent's rectangle that the edges follow, from 0 to 1. When both are equal, the size is fixed.
  Vec2 _anchorMin{0.5f}, _anchorMax{0.5f};
  Vec2 _pivot{0.5f}, _sizeDelta{1};
  FIELDS(Component, _anchorMin, _anchorMax, _pivot, _sizeDelta)
};
}  // namespace engine
