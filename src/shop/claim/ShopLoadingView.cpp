/*
 * Covers the screen while a purchase runs, blocks input, and can offer a close button as a way
 * out. The static methods keep no pointer: each looks the view up under the dialog container, so a
 * second one is not created and hiding without one does nothing. Created takes the input holds and
 * keeps them in the view itself.
 */
#include "shop/claim/ShopLoadingView.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/input/InputListener.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ShopLoadingView);

ShopLoadingView* ShopLoadingView::Shown() {
  return DialogService::Instance().DialogContainer().GetInTree<ShopLoadingView>();
}
void ShopLoadingView::Show() {
  if (!Shown()) Instantiate<ShopLoadingView>("Dialogs/ShopLoadingView", &DialogService::Instance().DialogContainer());
}
void ShopLoadingView::Hide() {
  if (ShopLoadingView* view = Shown()) view->Object().DestroyNow();
}
// Starts by hiding the button, which also stops an earlier countdown, so two routines can't both
// be waiting to show it.
void ShopLoadingView::ShowCloseButton(std::function<void()> onClosed, float patience) {
  HideCloseButton();
  ShopLoadingView* const view = Shown();
  if (!view)
    return LogManager::LogWarning(LogTag::Purchase,
                                  "A purchase is stuck but there is no loading view to cancel it from.");
  // The action is set before the wait begins, so the button can't appear while it still has the
  // action of an earlier call.
  view->_closeButton->AssignAction({view, std::move(onClosed)});
  view->_waiting = view->Start(view->ShowCloseButtonAfter(patience));
}
Routine ShopLoadingView::ShowCloseButtonAfter(float patience) {
  // Zero or less skips the wait.
  if (patience > 0) co_await Seconds(patience);
  _closeButton->Object().SetActive(true);
  _closeButton->AssignLockCheck([] { return false; });  // all else stays locked
}
void ShopLoadingView::HideCloseButton() {
  ShopLoadingView* const view = Shown();
  if (!view) return;
  // Stopped before the button is switched off; a countdown left running would switch it on again
  // later.
  view->_waiting.Stop();
  view->_closeButton->Object().SetActive(false);
}

void ShopLoadingView::Created() {
  ModalBackdropService::CoverScreen(_dark->Object());
  Tween::FadeTo(*_dark, 0.85f, ModalBackdropService::DefaultDuration);
  _wheel->Show(true);
  // There may be no scenes or no active input; then this hold is left out, and the two below are
  // still taken.
  if (const Scenes* scenes = Scenes::Find(); scenes && scenes->ActiveInput())
    _holds.push_back(scenes->ActiveInput()->HoldInput());
  _holds.push_back(InputListener::Instance().BackButtonLock.Hold());
  _holds.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold());
}
}  // namespace game
