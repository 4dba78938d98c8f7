#include "ui/input/InputService.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
void InputService::ListenAs(Life& owner) {
  auto& listener = InputListener::Instance();
  const auto listen = [&](Event<Vec3>& event, bool (InputService::*heard)(Vec3)) {
    _subscriptions.push_back(event.Subscribe({&owner, [this, heard](Vec3 at) { (this->*heard)(at); }}));
  };
  _subscriptions.clear();
  listen(listener.TouchStarted, &InputService::TouchStarted);
  listen(listener.TouchMoved, &InputService::TouchMoved);
  listen(listener.TouchStationary, &InputService::TouchStationary);
  listen(listener.TouchEnded, &InputService::TouchEnded);
  listen(listener.TouchEngineCancelled, &InputService::TouchEngineCancelled);
  _subscriptions.push_back(listener.BackButtonPressed.Subscribe({&owner, [this] { BackButtonPressed(); }}));
}
void InputService::StopListening() {
  _subscriptions.clear();
  _uiLock.Clear();
}

LayerMask InputService::TouchStartedLayers() {
  return Layers({InteractableObject::AllLayerName, InteractableObject::ScrollLayerName});
}
LayerMask InputService::TouchEndedLayers() {
  return Layers({InteractableObject::AllLayerName, InteractableObject::BaseLayerName});
}

const std::vector<InteractableObject*>& InputService::FindHitObjects(Vec3 touchPosition, LayerMask layers) {
  _found.clear();
  _hitObjects.clear();
  constexpr float far = 10000;
  const size_t count = Physics::Instance().RayCast(touchPosition, InputListener::Direction(), far, layers, _hits);
  for (size_t i = 0; i < count; ++i)
    if (auto* found = _hits[i].Collider->Object().Get<InteractableObject>(); found && found->CanBeTouched())
      _found.push_back(found);
  std::ranges::sort(_found, [](const auto* a, const auto* b) { return a->IsBefore(*b); });
  // A scroll area that cannot be touched just now is still the mask of its rows, so it is looked for among all hits.
  const auto isBelowFinger = [this, count](const InteractableObject* mask) {
    return std::any_of(_hits.begin(), _hits.begin() + count,
                       [mask](const auto& hit) { return &hit.Collider->Object() == &mask->Object(); });
  };
  for (InteractableObject* object : _found) {
    const InteractableObject* mask = object->TargetMask().Get();
    if (!object->IsMask() && (!mask || isBelowFinger(mask))) _hitObjects.push_back(object);
  }
  return _hitObjects;
}
std::vector<Ref<InteractableObject>> InputService::GetHitObjects(Vec3 touchPosition, LayerMask layers) {
  const auto& hits = FindHitObjects(touchPosition, layers);
  return {hits.begin(), hits.end()};
}
InteractableObject* InputService::GetHitObject(Vec3 touchPosition, LayerMask layers) {
  const auto& hits = FindHitObjects(touchPosition, layers);
  return hits.empty() ? nullptr : hits.front();
}
}  // namespace game
