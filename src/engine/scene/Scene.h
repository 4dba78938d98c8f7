#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Single.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// The tree of scene objects, and the order in which their components are updated.
class Scene : public Single<Scene> {
 public:
  Scene();
  ~Scene();
  SceneObject& Root() { return *_root; }
  // Destroys all objects below the root and makes new ones from a template.
  SceneObject& Open(const std::string& templatePath);

  void StartNewcomers();
  void Update();
  void LateUpdate();
  // Destroys the objects for which `Destroy` was called, and frees the memory of all that were destroyed in this frame.
  void EndFrame();
  // Keeps the memory of a destroyed object until the frame ends, because its own code may still be running.
  void Bury(std::unique_ptr<Life> dead) { _dead.push_back(std::move(dead)); }

 private:
  friend class Component;
  friend class SceneObject;
  // By the order number of the class; those with the same number stand in the order in which they were started.
  using CallList = std::map<int, std::vector<Ref<Component>>>;
  void Call(CallList& list, const char* name, void (Component::*hook)());

  std::unique_ptr<SceneObject> _root;
  std::vector<Ref<Component>> _newcomers;
  CallList _updates, _lateUpdates;
  std::vector<Ref<SceneObject>> _condemned;
  std::vector<std::unique_ptr<Life>> _dead;
};
}  // namespace engine
