#include "ui/input/SceneInputService.h"

#include "engine/scene/SceneObject.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/ScrollTarget.h"

namespace game {
// Selects the front object, and the first scroll area behind it to which the touch passes through.
bool SceneInputService::TouchStarted(Vec3 position) {
  const auto hits = GetHitObjects(position, TouchStartedLayers());
  for (size_t i = 0; i < hits.size(); ++i) {
    if (!hits[i]) continue;
    if (hits[i]->IsScroll()) {
      _selectedScroll = static_cast<ScrollTarget*>(hits[i].Get());
      _selectedScroll->OnTouchStarted(position);
      break;
    }
    if (i == 0) {
      _selected = hits[i];
      _isOnSelected = true;
      _selected->OnTouchStarted(position);
    }
    if (!hits[i] || !hits[i]->IsTouchPassEnabled()) break;
  }
  return !hits.empty();
}

bool SceneInputService::TouchMoved(Vec3 position) {
  if (_selectedScroll && CanInteractWithScrollableAreas()) {
    _selectedScroll->Scroll(position);
    if (IsScrolling()) {
      InputListener::Instance().OnScrollableAreaScrolled(_selectedScroll.Get());
      // The button stays released even if code stops the list, or if it comes back under the finger.
      if (_selected) LetGo(*_selected);
      return true;
    }
  }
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
bool SceneInputService::IsScrolling() const {
  return _selectedScroll && _selectedScroll->ScrollStarted();
}
bool SceneInputService::IsOnRow() const {
  return _selectedScroll && _selectedScroll->ScrollsToTheSide();
}
bool SceneInputService::TouchStationary(Vec3 position) {
  if (!_selected) return false;
  _selected->OnTouchStationary(position);
  return true;
}

bool SceneInputService::TouchEnded(Vec3 position) {
  Ref<InteractableObject> ended = _selectedScroll;
  if (!_selectedScroll || !_selectedScroll->ScrollStarted()) {
    ended = GetHitObject(position, TouchEndedLayers());
    const bool onlyWithStart = ended && ended->Object().Layer() == LayerNumber(InteractableObject::AllLayerName);
    if (ended && (!onlyWithStart || (ended == _selected && std::exchange(_isOnSelected, false))))
      ended->OnTouchEnded(position);
  }
  EndTouch(position);
  InputListener::Instance().OnAnyTouchEnded(ended.Get());
  return bool(ended);
}
// The system has taken the touch away: as if the finger had slid off everything.
bool SceneInputService::TouchEngineCancelled(Vec3 position) {
  const bool hadObject = bool(_selected);
  EndTouch(position);
  return hadObject;
}

// Ends the touch on the scroll area, and cancels it on an object that still waits for a click.
void SceneInputService::EndTouch(Vec3 position) {
  const auto selected = std::exchange(_selected, nullptr);
  const bool waits = std::exchange(_isOnSelected, false);
  if (const auto scroll = std::exchange(_selectedScroll, nullptr)) scroll->OnTouchEnded(position);
  if (waits && selected) selected->OnTouchCancelled(position);
}

void SceneInputService::LetGo(InteractableObject& object) {
  if (_selected != &object) return;
  _selected = nullptr;
  if (std::exchange(_isOnSelected, false)) object.OnTouchCancelled({});
}

bool SceneInputService::BackButtonPressed() {
  if (IsInputLocked()) return false;
  DialogBase* top = DialogService::Instance().CurrentDialog();
  return top && top->CloseByBackButton();
}
}  // namespace game
