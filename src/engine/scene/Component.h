#pragma once
#include "engine/core/Routines.h"
#include "engine/scene/Fields.h"

namespace engine {
class Collider;
class SceneObject;
struct ComponentClass;

// What gives a scene object its looks and behaviour. Constructors do nothing, because templates are trees of real
// components that never wake; everything begins in the hooks, all of which are public.
class Component : public RoutineOwner {
 public:
  virtual void Created() {}  // once, inside Add or Instantiate, or when the object is first active; fields are filled
  virtual void Enabled() {}  // after that, and whenever the component or its object is switched on again
  virtual void Started() {}  // once, before the first Update
  virtual void Update() {}   // once per frame while enabled
  virtual void LateUpdate() {}  // once per frame, after tweens and animators
  virtual void Disabled() {}
  virtual void Destroyed() {}  // once, if it was ever created
  // This object's body has come into a trigger.
  virtual void TriggerEntered(Collider&) {}

  SceneObject& Object() const { return *_object; }
  // For log lines: where it stands and its class, "Home/Play:ActionButton".
  std::string Name() const;
  const ComponentClass& Class() const { return *_class; }
  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  // Enabled, and its object is active with all its parents.
  bool IsAwake() const { return _awake; }

  // Runs a routine that ends with this component or when its object is switched off. The first step runs inside.
  RoutineHandle Start(Routine routine);
  void StopRoutines();

  template <class L>
  void ListFields(L& list) {
    list.Add("_enabled", _enabled);
  }

 private:
  friend class SceneObject;
  friend class Scene;
  friend struct Tree;
  void Refresh();   // calls the hooks that are due after a change
  void Farewell();  // calls the last hooks

  SceneObject* _object = nullptr;
  const ComponentClass* _class = nullptr;
  bool _enabled = true, _created = false, _awake = false, _started = false;
  bool _hasLeft = false;  // the last hooks were called
};
}  // namespace engine
