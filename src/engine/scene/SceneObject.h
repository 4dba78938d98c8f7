#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace engine {
// An object of the scene. It has a name, a place, children in a fixed order, and components that give it looks and
// behaviour. Its parent owns it.
class SceneObject final : public Life, public Transform {
 public:
  // Makes an object below `parent`, or below the root of the scene when that is null.
  static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
  ~SceneObject() override;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  // Objects that were made later have higher numbers.
  uint64_t Id() const { return _id; }
  // The names of all parents and of this object: "Home/TopPanel/Coins".
  std::string Path() const;

  SceneObject* Parent() const { return _parent; }
  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
  SceneObject& Child(size_t index) const { return *_children.at(index); }
  // True when this object is `other`, or one of its parents on any level.
  bool Contains(const SceneObject& other) const;
  // Keeps the placement in the world, or with `keepWorld` false the local placement.
  void SetParent(SceneObject* parent, bool keepWorld = true);

  bool IsActive() const { return _active; }
  bool IsActiveInTree() const;
  void SetActive(bool active);

  // The layer decides which cameras draw the object and which casts hit it. See Layers.h.
  int Layer() const { return _layer; }
  void SetLayer(int layer) { _layer = layer; }
  void SetLayerInTree(int layer);

  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ClassOf(typeid(T))));
  }
  Component& Add(const ComponentClass& kind);
  // The first component of class T or of a derived class, or null.
  template <class T>
  T* Get() const {
    for (const auto& component : _components)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  T& GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
  }
  // Searches this object, then its parents.
  template <class T>
  T* GetInParents() const {
    for (const SceneObject* object = this; object; object = object->_parent)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  // This object first, then depth first, children in order.
  template <class T>
  std::vector<T*> GetAllInTree(bool includeInactive = true) const {
    std::vector<T*> all;
    Collect(all, includeInactive);
    return all;
  }
  template <class T>
  T* GetInTree(bool includeInactive = true) const {
    if (!includeInactive && !_active) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const auto& child : _children)
      if (T* found = child->GetInTree<T>(includeInactive)) return found;
    return nullptr;
  }
  // The object at this path below this one, such as "Panel/Title", or null. The empty path is this object.
  SceneObject* Find(std::string_view path);
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  // Destroys the object at the end of the frame. Until then it works in every way.
  void Destroy();
  // Destroys the object now: its last hooks run, and references to it test false. The memory stays until the frame
  // ends, because code of the object may still be running.
  void DestroyNow();
  static void DestroyNow(Component& component);

 private:
  friend struct Tree;
  friend class Scene;
  explicit SceneObject(std::string name);
  static const ComponentClass& ClassOf(std::type_index type);
  Transform* ParentTransform() const override { return _parent; }
  Transform* ChildTransform(size_t index) const override {
    return index < _children.size() ? _children[index].get() : nullptr;
  }
  std::unique_ptr<SceneObject> Detach();
  template <class T>
  void Collect(std::vector<T*>& all, bool includeInactive) const {
    if (!includeInactive && !_active) return;
    for (const auto& component : _components)
      if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    for (const auto& child : _children) child->Collect(all, includeInactive);
  }

  std::string _name;
  const uint64_t _id;
  SceneObject* _parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> _children;
  std::vector<std::unique_ptr<Component>> _components;
  bool _active = true, _isRoot = false;
  int _layer = 0;
};

// Copies a template below `parent` and keeps its local placement. References inside the template become references
// inside the copy. When this returns, `Created` has run on all components whose objects are active.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
// The same with the path of a template. Throws when there is no such file.
SceneObject& Instantiate(const std::string& path, SceneObject* parent = nullptr);
// The same with a component of the template. Returns the copy of this component.
Component& InstantiateComponent(const Component& original, SceneObject* parent);
template <class T>
T& Instantiate(const T& original, SceneObject* parent = nullptr)
  requires std::is_base_of_v<Component, T>
{
  return static_cast<T&>(InstantiateComponent(original, parent));
}
template <class T>
T& Instantiate(const std::string& path, SceneObject* parent = nullptr) {
  T* component = Instantiate(path, parent).template Get<T>();
  Assert(component, "the template " + path + " lacks the component that was asked for");
  return *component;
}
}  // namespace engine
