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
  // Those on All hear the end of a touch only when it also began on them.
  static constexpr const char* AllLayerName = "Interactable All";
  static constexpr const char* ScrollLayerName = "Interactable Scroll";
  static constexpr const char* BaseLayerName = "Interactable Base";

  void Created() override;

  // Where the touch is, in the world.
  Callback<Vec2> OnTouchStarted, OnTouchMoved, OnTouchStationary, OnTouchEnded;
  // The finger slid off, or something else has taken the touch away.
  Callback<Vec2> OnTouchCancelled;

  // Its place in the order of drawing: higher ones are touched first.
  virtual int GetOrder() const = 0;
  // Clips the touches of others to its own area, and is never touched itself.
  virtual bool IsMask() const { return false; }
  virtual bool IsScroll() const { return false; }
  // Whether what lies below hears of the touch, too.
  virtual bool IsTouchPassEnabled() const { return true; }

  // In front of the other one, for the finger.
  bool IsBefore(const InteractableObject& other) const;
  bool CanBeTouched() const { return IsAwake() && !_isBusy; }
  // While its dialog opens or closes; independent of what the game has enabled.
  void SetBusy(bool busy) { _isBusy = busy; }

  const Ref<InteractableObject>& TargetMask() const { return _targetMask; }
  void SetTargetMask(InteractableObject* mask) { _targetMask = mask; }
  // A touch that began here never swipes the pages of the home screen.
  bool ShouldBlockPageSwiping() const { return _shouldBlockPageSwiping; }
  void SetShouldBlockPageSwiping(bool block) { _shouldBlockPageSwiping = block; }

  // In place of the scene's input lock.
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
