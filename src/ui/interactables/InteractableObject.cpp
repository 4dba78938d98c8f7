#include "ui/interactables/InteractableObject.h"

#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scopes/Scenes.h"
#include "ui/input/InputService.h"

namespace game {
void InteractableObject::Created() {
  SetLayer();
}
static InputService* ActiveInput() {
  const auto* scenes = Scenes::Find();
  return scenes ? scenes->ActiveInput() : nullptr;
}
// A pooled row that disappears under a finger may come back at once as another row, which must not get the click.
void InteractableObject::Disabled() {
  if (auto* input = ActiveInput()) input->LetGo(*this);
}
void InteractableObject::PutOn(const char* layerName) {
  Object().SetLayer(LayerNumber(layerName));
}

bool InteractableObject::IsBefore(const InteractableObject& other) const {
  const int mine = GetOrder(), others = other.GetOrder();
  if (mine != others) return mine > others;
  const float depth = Object().Position().z, othersDepth = other.Object().Position().z;
  return depth != othersDepth ? depth < othersDepth : Object().Id() > other.Object().Id();
}

bool InteractableObject::IsInputLocked() const {
  if (_isLocked) return _isLocked();
  const InputService* input = ActiveInput();
  return input && input->IsInputLocked();
}
}  // namespace game
