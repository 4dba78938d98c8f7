#include "mainscene/MenuInputService.h"

#include "foundation/scopes/Scenes.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "social/teams/SocialPage.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/QuitGameDialog.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
void MenuInputService::Initialize() {
  ListenAs(*this);
  _focus = FocusService::Instance().Subscribe({this, [this](bool hasFocus) {
    if (!hasFocus) _swipe.CancelSwipe(Pages::HomePageIndex);
  }});
}

bool MenuInputService::CanSwipePages() const {
  return !SceneInputService::IsInputLocked() && !MainSceneStateService::Instance().PageSwipeLock.IsLocked() &&
         DialogService::Instance().DialogCount() == 0 && !Scenes::Instance().SceneChangeInProgress();
}
void MenuInputService::SnapBack() {
  _swipe.CancelSwipe(MainSceneUI::Instance().Pages().CurrentPageIndex());
}

bool MenuInputService::TouchStarted(Vec3 position) {
  const bool isUsed = SceneInputService::TouchStarted(position);
  const bool isBlocked = TouchedObject() && TouchedObject()->ShouldBlockPageSwiping();
  if (!isBlocked && CanSwipePages()) _swipe.OnTouchStarted(position);
  return isUsed;
}
void MenuInputService::SwipeOn(Vec3 position) {
  if (!CanSwipePages())
    SnapBack();
  else if (!IsScrolling())
    _swipe.OnTouchMoved(position);
}
// A quick finger may pass the thresholds of a list and of the pages in one frame. Then its direction decides, unless the
// list moves to the side itself.
bool MenuInputService::TouchMoved(Vec3 position) {
  const bool isForPages = _swipe.GoesAcross(position) && !IsOnRow();
  if (isForPages) SwipeOn(position);
  const bool isUsed = SceneInputService::TouchMoved(position);
  if (!isForPages) SwipeOn(position);
  return isUsed;
}
bool MenuInputService::TouchStationary(Vec3 position) {
  const bool isUsed = SceneInputService::TouchStationary(position);
  SwipeOn(position);
  return isUsed;
}
bool MenuInputService::TouchEnded(Vec3 position) {
  const bool isUsed = SceneInputService::TouchEnded(position);
  if (CanSwipePages())
    _swipe.OnTouchEnded(position);
  else
    SnapBack();
  return isUsed;
}
bool MenuInputService::TouchEngineCancelled(Vec3 position) {
  const bool isUsed = SceneInputService::TouchEngineCancelled(position);
  SnapBack();
  return isUsed;
}

bool MenuInputService::BackButtonPressed() {
  if (IsInputLocked() || MainSceneTutorialService::Instance().IsTutorialActive()) return false;
  if (DialogService::Instance().IsAnyActiveDialog()) return SceneInputService::BackButtonPressed();
  if (MainSceneUI::Instance().Pages().CurrentPageIndex() == Pages::SocialPageIndex &&
      SocialPage::Find()->TryCloseTeam())
    return true;
  QuitGameDialog::Open();
  return true;
}
}  // namespace game
