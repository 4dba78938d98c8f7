/*
 * Owns the root and drives components through a frame: newcomers are started and put into the call
 * lists, the lists run by order number, and EndFrame destroys and frees. The lists hold references
 * that turn null, so destroying a component need not search them.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tree.h"

namespace engine {
Scene::Scene() : _root(Tree::Make("Scene")) {
  // IsActiveInTree is true only for objects whose chain of parents ends at this mark.
  _root->_isRoot = true;
}

Scene::~Scene() {
  while (!_root->_children.empty()) _root->_children.back()->DestroyNow();
  EndFrame();
}

SceneObject& Scene::Open(const std::string& templatePath) {
  while (!_root->_children.empty()) _root->_children.back()->DestroyNow();
  return Instantiate(templatePath);
}

// Also starts the components that are added while others start.
void Scene::StartNewcomers() {
  for (size_t i = 0; i < _newcomers.size(); ++i) {
    // An index and a copied reference, since `Started` may make the list grow and move its
    // storage.
    const Ref<Component> component = _newcomers[i];
    // The exchange comes last, so only a component that exists and is awake gets marked as
    // started.
    if (!component || !component->_awake || std::exchange(component->_started, true)) continue;
    const ComponentClass& kind = *component->_class;
    if (kind.HasUpdate) _updates[kind.Order].push_back(component);
    if (kind.HasLateUpdate) _lateUpdates[kind.Order].push_back(component);
    kind.CallHook("Started", [&] { component->Started(); });
  }
  _newcomers.clear();
}

void Scene::Call(CallList& list, const char* name, void (Component::*hook)()) {
  for (auto& [order, components] : list) {
    bool someWent = false;
    // Hooks must not reach StartNewcomers, because an append would break this loop over the list.
    for (const auto& reference : components) {
      Component* component = reference.Get();
      if (!component)
        someWent = true;
      else if (component->_awake)
        component->_class->CallHook(name, [&] { (component->*hook)(); });
    }
    // Empty references are removed only after the loop, for the same reason.
    if (someWent) std::erase_if(components, [](auto& component) { return !component; });
  }
}
void Scene::Update() {
  Call(_updates, "Update", &Component::Update);
}
void Scene::LateUpdate() {
  Call(_lateUpdates, "LateUpdate", &Component::LateUpdate);
}

void Scene::EndFrame() {
  // By index, because hooks may condemn further objects, which then go in the same pass.
  for (size_t i = 0; i < _condemned.size(); ++i)
    if (SceneObject* object = _condemned[i].Get()) object->DestroyNow();
  _condemned.clear();
  // Destructors may bury more objects.
  while (!_dead.empty()) {
    // Taken out first, so that destructors bury into a fresh list and not into the one being
    // cleared.
    const auto dead = std::exchange(_dead, {});
  }
}
}  // namespace engine
