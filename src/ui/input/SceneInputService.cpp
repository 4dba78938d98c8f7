#include "ui/input/SceneInputService.h"

#include "engine/scene/SceneObject.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
bool SceneInputService::TouchStarted(Vec3 position) {
  const auto hits = GetHitObjects(position, TouchStartedLayers());
  if (hits.empty()) return false;
  // PENDING(ui): the first scroll area that the touch reaches through passable objects is selected for scrolling, too
  _selected = hits.front();
  _isOnSelected = true;
  _selected->OnTouchStarted(position);
  return true;
}

bool SceneInputService::TouchMoved(Vec3 position) {
  InteractableObject* hit = GetHitObject(position, TouchStartedLayers());
  if (!_selected) {
    if (!hit || hit->IsTouchPassEnabled()) return false;
    hit->OnTouchMoved(position);
  } else if (_selected == hit) {
    _isOnSelected = true;
    hit->OnTouchMoved(position);
  } else if (std::exchange(_isOnSelected, false)) {
    _selected->OnTouchCancelled(position);
  }
  return true;
}
bool SceneInputService::TouchStationary(Vec3 position) {
  if (!_selected) return false;
  _selected->OnTouchStationary(position);
  return true;
}

bool SceneInputService::TouchEnded(Vec3 position) {
  const Ref<InteractableObject> hit = GetHitObject(position, TouchEndedLayers());
  const bool hasHit = bool(hit);
  if (hit) {
    const bool isOnAll = hit->Object().Layer() == LayerNumber(InteractableObject::AllLayerName);
    if (!isOnAll) {
      hit->OnTouchEnded(position);
    } else if (hit == _selected && std::exchange(_isOnSelected, false)) {
      hit->OnTouchEnded(position);
    }
  }
  Cancel(position);
  OnAnyTouchEnded(hit.Get());
  return hasHit;
}
bool SceneInputService::TouchEngineCancelled(Vec3 position) {
  const bool hadObject = bool(_selected);
  Cancel(position);
  return hadObject;
}

// Whoever still waits for its click will not get it.
void SceneInputService::Cancel(Vec3 position) {
  const auto selected = std::exchange(_selected, nullptr);
  if (std::exchange(_isOnSelected, false) && selected) selected->OnTouchCancelled(position);
}

bool SceneInputService::BackButtonPressed() {
  if (IsInputLocked()) return false;
  DialogBase* top = DialogService::Instance().CurrentDialog();
  return top && top->CloseByBackButton();
}
}  // namespace game
