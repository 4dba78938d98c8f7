#include "mainscene/displays/DisplayBase.h"

#include "mainscene/MainSceneStateService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "player/TimeService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
TileView& DisplayBase::View() const {
  auto* view = Object().Get<TileView>();
  Assert(view, "a tile lacks its TileView: " + Object().Name());
  return *view;
}

void DisplayBase::Initialize(int order) {
  _order = order;
  View().Button().AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::PlayButtonLock));
  AssignTouchAction();
}

void DisplayBase::AssignTouchAction() {
  View().Button().AssignAction({this, [this] {
    OnDisplayButtonClicked();
    GetTouchAction(false);
  }});
}
void DisplayBase::SetTutorialTouchAction(Callback<Callback<bool>> onTouch) {
  View().Button().AssignAction({this, [this, onTouch] {
    AssignTouchAction();
    OnDisplayButtonClicked();
    onTouch({this, [this](bool isAfterTutorial) { GetTouchAction(isAfterTutorial); }});
  }});
}

void DisplayBase::PlayIdleAnimation() {
  View().PlayHop();
}

void DisplayBase::Show(bool show) {
  _eligibleForActivation = show;
  if (!_hasRoom) return;
  SetActive(show);
  if (auto* displays = MenuDisplayService::Find()) displays->RepositionDisplays();
}
void DisplayBase::ShowFromReposition(bool hasRoom) {
  _hasRoom = hasRoom;
  SetActive(hasRoom && _eligibleForActivation);
}
void DisplayBase::SetActive(bool active) {
  Object().SetActive(active);
  if (active == _active) return;
  _active = active;
  _secondPassed.End();
  if (active) {
    _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateRemainingTime(); }});
    UpdateRemainingTime();
  }
  OnDisplayStateChanged(active);
}
}  // namespace game
