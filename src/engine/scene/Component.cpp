/*
 * Keeps the register of component classes and drives the life of each component. Refresh compares
 * the state that is due with `_awake` and calls the hooks in between; SetEnabled goes through it.
 * Farewell calls the last hooks and shuts Refresh out for good. As a hook may destroy the
 * component, both hold a Ref to it and check that before they go on.
 */
#include "engine/scene/Component.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"

namespace engine {
const std::vector<Field>& ComponentClass::Fields() const {
  if (!_fields) {
    const auto example = Make();
    FieldList list(example.get());
    List(*example, list);
    _fields = std::make_unique<const std::vector<Field>>(std::move(list.Fields));
  }
  return *_fields;
}

static std::vector<std::unique_ptr<ComponentClass>>& Classes() {
  // Built at the first call, so classes can register before main, in whatever order the files are
  // initialised.
  static std::vector<std::unique_ptr<ComponentClass>> classes;
  return classes;
}
int ComponentClass::Register(ComponentClass added) {
  // Held by pointer, so the addresses that Find and Of give out stay valid when the list grows.
  Classes().push_back(std::make_unique<ComponentClass>(std::move(added)));
  return 0;
}
const ComponentClass* ComponentClass::Find(std::string_view name) {
  for (const auto& known : Classes())
    if (known->Name == name) return known.get();
  return nullptr;
}
const ComponentClass& ComponentClass::Of(std::type_index type) {
  static std::unordered_map<std::type_index, const ComponentClass*> byType;
  const ComponentClass*& found = byType[type];
  if (!found)
    for (const auto& known : Classes())
      if (known->Type == type) found = known.get();
  Assert(found, std::string("not registered with COMPONENT: ") + type.name());
  return *found;
}

std::string Component::Name() const {
  return _object->Path() + ":" + _class->Name;
}

// A hook may destroy the component or change its state again; the newest state wins.
void Component::Refresh() {
  if (_hasLeft) return;
  const Ref<Component> self = this;
  const auto call = [&](const char* name, void (Component::*hook)()) {
    return _class->CallHook(name, [&] { (this->*hook)(); });
  };
  if (!_created && _object->IsActiveInTree()) {
    _created = true;
    call("Created", &Component::Created);
    if (!self) return;
  }
  // Read after Created, which may have switched the object or the component.
  const bool active = _object->IsActiveInTree(), awake = _created && _enabled && active;
  if (awake == _awake) return;
  // Set before the hook, so that a Refresh from inside it compares with the new state and can call
  // the opposite hook.
  _awake = awake;
  if (awake) {
    if (!_started) Scene::Instance()._newcomers.push_back(this);
    call("Enabled", &Component::Enabled);
  } else {
    call("Disabled", &Component::Disabled);
    // Routines go on if just the component was disabled and its object is still active.
    if (self && !active) StopRoutines();
  }
}

void Component::Farewell() {
  _hasLeft = true;
  const Ref<Component> self = this;
  if (std::exchange(_awake, false)) _class->CallHook("Disabled", [&] { Disabled(); });
  if (self && std::exchange(_created, false)) _class->CallHook("Destroyed", [&] { Destroyed(); });
}

void Component::SetEnabled(bool enabled) {
  if (enabled == _enabled) return;
  _enabled = enabled;
  Refresh();
}

RoutineHandle Component::Start(Routine routine) {
  return Routines::Instance().Start(std::move(routine), {.Owner = this, .Ended = {}});
}
void Component::StopRoutines() {
  Routines::Instance().StopAll(*this);
}
}  // namespace engine
