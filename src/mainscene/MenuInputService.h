#pragma once
#include "foundation/scopes/Service.h"
#include "mainscene/MainSceneSwipePageChangeController.h"
#include "system/FocusService.h"
#include "ui/input/SceneInputService.h"

namespace game {
// The touches of the home screen: those of its buttons and lists, and a finger that drags it to another page.
class MenuInputService final : public Service<MenuInputService, ServiceScopeType::MainSceneScope>,
                               public SceneInputService {
 public:
  void Initialize();
  void Destroy() override { StopListening(); }

  // Nothing is clicked while a finger drags the pages.
  bool IsInputLocked() const override { return SceneInputService::IsInputLocked() || HasPageSwipeStarted(); }
  bool HasPageSwipeStarted() const { return _swipe.HasPageSwipeStarted(); }
  // Ends a drag, because the pages go elsewhere.
  void ResetSwipe() { _swipe.ResetSwipe(); }

 protected:
  bool TouchStarted(Vec3 position) override;
  bool TouchMoved(Vec3 position) override;
  bool TouchStationary(Vec3 position) override;
  bool TouchEnded(Vec3 position) override;
  bool TouchEngineCancelled(Vec3 position) override;
  bool CanInteractWithScrollableAreas() const override { return !HasPageSwipeStarted(); }
  // Closes the top dialog. Without one it asks whether the player wants to leave.
  bool BackButtonPressed() override;

 private:
  bool CanSwipePages() const;
  void SwipeOn(Vec3 position);
  // Brings the current page back into place if something interrupts a drag.
  void SnapBack();

  MainSceneSwipePageChangeController _swipe;
  FocusService::FocusSubscription _focus;
};
}  // namespace game
