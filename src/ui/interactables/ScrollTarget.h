#pragma once
#include "ui/interactables/InteractableObject.h"

namespace game {
// What touches need to know of a scroll area, whichever way it moves. It hears of every touch that begins above it and
// is let through to it, and takes the touch over once it scrolls.
class ScrollTarget : public InteractableObject {
 public:
  bool IsScroll() const final { return true; }
  virtual bool ScrollStarted() const = 0;
  virtual void Scroll(Vec2 touchPosition) = 0;

 protected:
  void SetLayer() override { PutOn(ScrollLayerName); }
};
}  // namespace game
