#pragma once
#include "engine/core/Routines.h"
#include "engine/scene/Fields.h"

namespace engine {
class Collider;
class SceneObject;
struct ComponentClass;

// A part of a scene object, which gives it its looks or behaviour. Constructors must do nothing, because templates hold
// components as well, and these never wake. Everything begins in the hooks, all of which are public.
class Component : public RoutineOwner {
 public:
  // Once, when the fields are filled: inside Add or Instantiate, or when the object is first active.
  virtual void Created() {}
  virtual void Enabled() {}     // after that, and whenever the component or its object is switched on again
  virtual void Started() {}     // once, before the first Update
  virtual void Update() {}      // once per frame while enabled
  virtual void LateUpdate() {}  // once per frame, after tweens and animators
  virtual void Disabled() {}
  virtual void Destroyed() {}  // once, if it was ever created
  // The body of this object has entered a trigger.
  virtual void TriggerEntered(Collider&) {}

  SceneObject& Object() const { return *_object; }
  // The path of the object and the class, for log lines: "Home/Play:ActionButton".
  std::string Name() const;
  const ComponentClass& Class() const { return *_class; }
  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  // True while the component is enabled, and its object and all parents are active.
  bool IsAwake() const { return _awake; }

  // Runs a routine, up to its first `co_await` before this returns. It ends when the component is destroyed or its
  // object switched off.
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
  bool _hasLeft = false;  // Farewell has run
};
}  // namespace engine
