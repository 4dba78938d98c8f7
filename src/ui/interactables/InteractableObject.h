#pragma once
#include <functional>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Whatever a finger can touch. Its object carries a BoxCollider. A disabled component lets touches fall through to what
// lies below.
class InteractableObject : public Component {
 public:
  // The layers of touchable objects. An object on AllLayerName hears the end of a touch only when the touch also began
  // on it. Scroll areas stand on ScrollLayerName. An object on BaseLayerName hears how touches end on it, wherever they
  // began.
  static constexpr const char* AllLayerName = "Interactable All";
  static constexpr const char* ScrollLayerName = "Interactable Scroll";
  static constexpr const char* BaseLayerName = "Interactable Base";

  void Created() override;
  void Disabled() override;

  // Called with the position of the touch in the world.
  Callback<Vec2> OnTouchStarted, OnTouchMoved, OnTouchStationary, OnTouchEnded;
  // The finger has left the object, or the touch was taken over, for example by a list that scrolls.
  Callback<Vec2> OnTouchCancelled;

  // The place in the order of drawing. Of several objects under the finger, the one with the highest order is touched.
  virtual int GetOrder() const = 0;
  // A mask limits the touches of other objects to its own area, and is never touched itself.
  virtual bool IsMask() const { return false; }
  virtual bool IsScroll() const { return false; }
  // Whether the objects below this one hear of the touch, too.
  virtual bool IsTouchPassEnabled() const { return true; }

  // Whether this object lies in front of the other one, so that the finger touches it first.
  bool IsBefore(const InteractableObject& other) const;
  bool CanBeTouched() const { return IsAwake() && !_isBusy; }
  // A busy object cannot be touched. Dialogs set this while they open or close; it changes nothing about which
  // components the game has enabled.
  void SetBusy(bool busy) { _isBusy = busy; }

  const Ref<InteractableObject>& TargetMask() const { return _targetMask; }
  void SetTargetMask(InteractableObject* mask) { _targetMask = mask; }
  // A touch that began here never swipes the pages of the home screen.
  bool ShouldBlockPageSwiping() const { return _shouldBlockPageSwiping; }
  void SetShouldBlockPageSwiping(bool block) { _shouldBlockPageSwiping = block; }

  // Uses this check instead of the input lock of the scene.
  void AssignLockCheck(std::function<bool()> isLocked) { _isLocked = std::move(isLocked); }
  bool IsInputLocked() const;

 protected:
  virtual void SetLayer() { PutOn(AllLayerName); }
  void PutOn(const char* layerName);

 private:
  OptionalRef<InteractableObject> _targetMask;
  bool _shouldBlockPageSwiping = false, _isBusy = false;
  std::function<bool()> _isLocked;
  FIELDS(Component, _targetMask, _shouldBlockPageSwiping)
};
}  // namespace game
