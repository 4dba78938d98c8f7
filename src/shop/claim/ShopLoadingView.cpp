#include "shop/claim/ShopLoadingView.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "foundation/scopes/Scenes.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/input/InputListener.h"
#include "ui/input/InputService.h"

namespace game {
COMPONENT(ShopLoadingView);

ShopLoadingView* ShopLoadingView::Shown() {
  return DialogService::Instance().DialogContainer().GetInTree<ShopLoadingView>();
}
void ShopLoadingView::Show(float timeOut) {
  if (Shown()) return;
  auto& view = Instantiate<ShopLoadingView>("Dialogs/ShopLoadingView", &DialogService::Instance().DialogContainer());
  if (timeOut > 0) Routines::Instance().Start(HideLater(&view, timeOut), {&view, {}});
}
void ShopLoadingView::Hide() {
  if (ShopLoadingView* view = Shown()) view->Object().DestroyNow();
}
Routine ShopLoadingView::HideLater(Ref<ShopLoadingView> view, float seconds) {
  co_await Seconds(seconds);
  view->Object().Destroy();
}

void ShopLoadingView::Created() {
  ModalBackdropService::CoverScreen(_dark->Object());
  Tween::FadeTo(*_dark, 0.85f, ModalBackdropService::DefaultDuration);
  _wheel->Show(true);
  if (const Scenes* scenes = Scenes::Find(); scenes && scenes->ActiveInput())
    _holds.push_back(scenes->ActiveInput()->HoldInput());
  _holds.push_back(InputListener::Instance().BackButtonLock.Hold());
  _holds.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold());
}
}  // namespace game
