#pragma once
#include "ui/interactables/InteractableObject.h"

namespace game {
// The part of a scroll area that the handling of touches needs, whatever its direction. The area hears of every touch
// that begins on it, also through buttons that let touches pass. Once it scrolls, it takes the touch away from the
// button.
class ScrollTarget : public InteractableObject {
 public:
  bool IsScroll() const final { return true; }
  virtual bool ScrollStarted() const = 0;
  virtual void Scroll(Vec2 touchPosition) = 0;
  virtual bool ScrollsToTheSide() const { return false; }

 protected:
  void SetLayer() override { PutOn(ScrollLayerName); }
};
}  // namespace game
