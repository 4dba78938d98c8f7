/*
 * Keeps a click area and a visible picture at the same scale and drawing order, and fades only the
 * picture. One sequence is stored, so a new fade replaces the one that is running.
 */
#include "ui/dialogs/ModalBackdropController.h"

#include "engine/scene/ComponentClass.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/TouchAreas.h"

namespace game {
COMPONENT(ModalBackdropController);

void ModalBackdropController::Created() {
  _cameraSizeChanged = CameraService::Instance().KeepPlaced({this, [this] { Scale(); }});
}
void ModalBackdropController::Scale() {
  for (const auto& sprite : {_clickArea, _modalBackdropView}) ModalBackdropService::CoverScreen(sprite->Object());
}
void ModalBackdropController::SetSorting(SortingLayer layer, int order) {
  for (const auto& sprite : {_clickArea, _modalBackdropView}) {
    sprite->SetLayer(layer);
    sprite->SetOrder(order);
  }
}
void ModalBackdropController::AssignOnClickAction(Callback<> onClick) {
  // An empty callback is not wrapped, or the backdrop would vibrate on clicks that do nothing.
  if (!onClick) return _modalBackdrop->AssignAction({});
  _modalBackdrop->AssignAction({this, [onClick] {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    onClick();
  }});
}

// `duration` is the time from no darkness to the usual one. A smaller change takes less.
Sequence ModalBackdropController::FadeTo(float duration, float alpha, float delay) {
  constexpr float usual = ModalBackdropService::DefaultAlpha;
  // The way still to go sets the time: from half the usual alpha, a fade to the usual one or to 0
  // takes half of `duration`. The delay is not shortened.
  const float now = _modalBackdropView->Alpha(), way = alpha > 0 ? usual - now : now;
  _modalSequence.Kill();
  _modalSequence = Sequence::Create(this).Interval(delay).Append(
      Tween::FadeTo(*_modalBackdropView, alpha, std::max(way / usual, 0.f) * duration));
  return _modalSequence;
}
}  // namespace game
