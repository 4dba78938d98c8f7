#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
// What the engine does with trees of objects, also with those of templates, which never wake.
struct Tree {
  static std::unique_ptr<SceneObject> Make(std::string name);
  // Puts a tree below a parent, its local placement unchanged, and wakes it when the parent is awake.
  static SceneObject& Attach(std::unique_ptr<SceneObject> tree, SceneObject& parent);
  static SceneObject& AttachAsleep(std::unique_ptr<SceneObject> tree, SceneObject& parent);
  static Component& AddAsleep(SceneObject& object, const ComponentClass& kind);
  template <class T>
  static T& GetOrAddAsleep(SceneObject& object) {
    T* found = object.Get<T>();
    return found ? *found : static_cast<T&>(AddAsleep(object, SceneObject::ClassOf(typeid(T))));
  }
  // A copy with references between its members pointing into the copy. `copies` tells what became of what.
  static std::unique_ptr<SceneObject> Copy(const SceneObject& original, Copies& copies);
  // Calls the hooks that are due after a change in who is active, parents first.
  static void Refresh(SceneObject& tree);
  static void ForEachObject(SceneObject& tree, const std::function<void(SceneObject&)>& call);

 private:
  static std::unique_ptr<SceneObject> CopyOne(const SceneObject& original, Copies& copies);
};
}  // namespace engine
