#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
// Operations of the engine on trees of objects, including templates, whose objects never wake.
struct Tree {
  static std::unique_ptr<SceneObject> Make(std::string name);
  // Puts a tree below a parent and keeps its local placement. The tree wakes when the parent is awake.
  static SceneObject& Attach(std::unique_ptr<SceneObject> tree, SceneObject& parent);
  static SceneObject& AttachAsleep(std::unique_ptr<SceneObject> tree, SceneObject& parent);
  static Component& AddAsleep(SceneObject& object, const ComponentClass& kind);
  template <class T>
  static T& GetOrAddAsleep(SceneObject& object) {
    T* found = object.Get<T>();
    return found ? *found : static_cast<T&>(AddAsleep(object, SceneObject::ClassOf(typeid(T))));
  }
  // Copies a tree. References inside it become references inside the copy. `copies` maps each object to its copy.
  static std::unique_ptr<SceneObject> Copy(const SceneObject& original, Copies& copies);
  // Calls the hooks that are due after objects were switched on or off, parents first.
  static void Refresh(SceneObject& tree);
  static void ForEachObject(SceneObject& tree, const std::function<void(SceneObject&)>& call);

 private:
  static std::unique_ptr<SceneObject> CopyOne(const SceneObject& original, Copies& copies);
};
}  // namespace engine
