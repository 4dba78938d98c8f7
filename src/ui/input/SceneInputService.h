#pragma once
#include "engine/core/Ref.h"
#include "ui/input/InputService.h"

namespace game {
class ScrollTarget;

// Passes touches to the buttons and scroll areas of a scene, and the back key to the top dialog. For a click the finger
// must come down on a button and leave from the same one, and must not have dragged a list in between.
class SceneInputService : public InputService {
 public:
  void LetGo(InteractableObject& object) override;

 protected:
  bool TouchStarted(Vec3 position) override;
  bool TouchMoved(Vec3 position) override;
  bool TouchStationary(Vec3 position) override;
  bool TouchEnded(Vec3 position) override;
  bool TouchEngineCancelled(Vec3 position) override;
  bool BackButtonPressed() override;
  virtual bool CanInteractWithScrollableAreas() const { return true; }

  const Ref<InteractableObject>& TouchedObject() const { return _selected; }
  // Whether the finger is scrolling a list.
  bool IsScrolling() const;
  // Whether the finger came down on a list that scrolls to the side.
  bool IsOnRow() const;

 private:
  void EndTouch(Vec3 position);

  Ref<InteractableObject> _selected;
  Ref<ScrollTarget> _selectedScroll;
  bool _isOnSelected = false;  // the finger is still on it, or has come back
};
}  // namespace game
