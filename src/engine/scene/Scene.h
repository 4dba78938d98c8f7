#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Single.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// The tree of living objects, and the lists by which its components are called.
class Scene : public Single<Scene> {
 public:
  Scene();
  ~Scene();
  SceneObject& Root() { return *_root; }
  // Replaces all that stands below the root by one template.
  SceneObject& Open(const std::string& templatePath);

  void StartNewcomers();
  void Update();
  void LateUpdate();
  // Carries out what `Destroy` has asked for, and returns the memory of all that went during the frame.
  void EndFrame();
  // Keeps something that has ended its life until the frame ends, because its own code may still be running.
  void Bury(std::unique_ptr<Life> dead) { _dead.push_back(std::move(dead)); }

 private:
  friend class Component;
  friend class SceneObject;
  // By the order number of the class, then in the order of creation.
  using CallList = std::map<int, std::vector<Ref<Component>>>;
  void Call(CallList& list, const char* name, void (Component::*hook)());

  std::unique_ptr<SceneObject> _root;
  std::vector<Ref<Component>> _newcomers;
  CallList _updates, _lateUpdates;
  std::vector<Ref<SceneObject>> _condemned;
  std::vector<std::unique_ptr<Life>> _dead;
};
}  // namespace engine
