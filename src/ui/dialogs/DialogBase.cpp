#include "ui/dialogs/DialogBase.h"

#include "engine/core/Clock.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogService.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
void DialogBase::Show(bool animate, bool overlay, const Backdrop& backdrop) {
  _shownAsOverlay = overlay;
  _darkness = backdrop.Alpha;
  DialogService::Instance().ShowDialog(*this, animate, backdrop);
}
void DialogBase::ShowInternal(int dialogSortingOrder, bool animate) {
  SetSortingOrder(dialogSortingOrder);
  animate ? TryPlayShowAnimation() : OnShowAnimationCompleted();
}
// If the show animation throws, the player must still be able to use and close the dialog, whose buttons are off until
// the animation has ended.
void DialogBase::TryPlayShowAnimation() {
  if (Guarded(Name(), [this] { PlayShowAnimation(); })) return;
  _showAnimation.Kill();  // otherwise its end would call OnShowAnimationCompleted again
  OnShowAnimationCompleted();
}
int DialogBase::GetDialogSortingOrderOffset() const {
  return _dialogSortingOrder * DialogService::DialogMaxRendererCount;
}

// Moves all parts of the dialog by the same number of orders, so that they keep their order among each other.
void DialogBase::SetSortingOrder(int dialogOrder) {
  const int delta = (dialogOrder - _dialogSortingOrder) * DialogService::DialogMaxRendererCount;
  for (SpriteMask* mask : Object().GetAllInTree<SpriteMask>()) {
    mask->SetFrontOrder(mask->FrontOrder() + delta);
    mask->SetBackOrder(mask->BackOrder() + delta);
  }
  SortingExtensions::AddSortingOffset(Object(), delta);
  for (SortingGroup* group : Object().GetAllInTree<SortingGroup>()) group->SetOrder(group->Order() + delta);
  for (ScrollableArea* area : Object().GetAllInTree<ScrollableArea>()) area->AddSortingOffset(delta);
  _dialogSortingOrder = dialogOrder;
}

// A short pop, after which the dialog is as large as before, also when it was interrupted.
void DialogBase::PlayShowAnimation() {
  SetInteractionsActive(false);
  _showAnimation.Kill();
  SceneObject& container = *_relativeContainer;
  const float scale = container.LocalScale().x;
  const auto complete = [this] { OnShowAnimationCompleted(); };
  _showAnimation = Sequence::Create(this)
                       .Append(Tween::ScaleTo(container, scale + 0.02f, 0.12f))
                       .Append(Tween::ScaleTo(container, scale - 0.01f, 0.09f))
                       .Append(Tween::ScaleTo(container, scale, 0.06f))
                       .OnComplete({this, complete})
                       .OnKill({&container, [&container, scale] { container.SetLocalScale(scale); }});
}
void DialogBase::OnShowAnimationCompleted() {
  OnBeforeShowAnimationCompleted();
  SetInteractionsActive(true);
}
void DialogBase::SetInteractionsActive(bool active) {
  for (auto* interactable : Object().GetAllInTree<InteractableObject>()) interactable->SetBusy(!active);
}

void DialogBase::SetActiveState(bool state) {
  const bool returns = state && !Object().IsActive();
  Object().SetActive(state);
  if (!returns) return;
  _returnedIn = Clock::Instance().FrameNumber();
  if (PlayShowAnimationOnReturnFromDialogStack())
    TryPlayShowAnimation();
  else if (!_showAnimation.IsActive())
    SetInteractionsActive(true);
}

void DialogBase::Close(bool animate) {
  if (ScopeManager::Instance().AreScopesClosing()) return;
  DialogService::Instance().CloseDialog(*this, animate);
}
bool DialogBase::CloseByBackButton() {
  Close(true);
  return true;
}
void DialogBase::CloseInternal(bool animate) {
  _showAnimation.Kill();         // its end would make the buttons work again
  SetInteractionsActive(false);  // a second finger buys nothing on a dialog that is going away
  if (!animate) return OnCloseAnimationCompleted();
  // If the animation throws, the dialog must go all the same, or the one below it would stay hidden.
  if (!Guarded(Name(), [this] { PlayCloseAnimation(); })) DialogBase::OnCloseAnimationCompleted();
}
void DialogBase::PlayCloseAnimation() {
  OnCloseAnimationCompleted();
}
void DialogBase::OnCloseAnimationCompleted() {
  if (auto* dialogs = DialogService::Find()) dialogs->UpdateCurrentDialog();
  // If it has only just come back, nobody shall see it flash up.
  if (_returnedIn == Clock::Instance().FrameNumber()) Object().SetActive(false);
  Object().Destroy();
}

void DialogBase::Destroyed() {
  _showAnimation.Kill();
  _closeAnimation.Kill();
}
}  // namespace game
