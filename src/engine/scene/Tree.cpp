/*
 * Builds, joins and copies trees of objects. Functions with "Asleep" in their names only link
 * things together, and Refresh calls the hooks afterwards, when the whole tree is in place. A copy
 * is made in two steps, first the objects with their field values, then the references, with a map
 * from originals to copies between them. Instantiating is such a copy, attached below a parent or
 * the scene's root.
 */
#include "engine/scene/Tree.h"

#include "engine/core/StackMemory.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace engine {
// The offset counts from the start of the Component part, so the address must be taken from a
// Component and not from a derived type.
static char* Place(Component& component, const Field& field) {
  return reinterpret_cast<char*>(&component) + field.Offset;
}

std::unique_ptr<SceneObject> Tree::Make(std::string name) {
  return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

SceneObject& Tree::AttachAsleep(std::unique_ptr<SceneObject> tree, SceneObject& parent) {
  SceneObject& object = *parent._children.emplace_back(std::move(tree));
  object._parent = &parent;
  // The world placement known so far was computed without this parent.
  object.Changed();
  return object;
}
SceneObject& Tree::Attach(std::unique_ptr<SceneObject> tree, SceneObject& parent) {
  SceneObject& object = AttachAsleep(std::move(tree), parent);
  Refresh(object);
  return object;
}

Component& Tree::AddAsleep(SceneObject& object, const ComponentClass& kind) {
  Component& component = *object._components.emplace_back(kind.Make());
  // Set only after the component is made, so its constructor cannot use its object or class yet.
  component._object = &object;
  component._class = &kind;
  return component;
}

void Tree::ForEachObject(SceneObject& tree, const std::function<void(SceneObject&)>& call) {
  call(tree);
  // The call must not change a child list that is being walked here.
  for (const auto& child : tree._children) ForEachObject(*child, call);
}

void Tree::Refresh(SceneObject& tree) {
  StackMemory<4096> memory;
  std::pmr::vector<Ref<Component>> all(&memory);  // a hook may add or destroy
  ForEachObject(tree, [&all](SceneObject& object) {
    for (const auto& component : object._components) all.push_back(component.get());
  });
  // A Ref is empty once its component is destroyed, so those that an earlier hook removed are
  // skipped. Components added by a hook are not in this list.
  for (const auto& component : all)
    if (component) component->Refresh();
}

std::unique_ptr<SceneObject> Tree::CopyOne(const SceneObject& original, Copies& copies) {
  auto copy = Make(original._name);
  copies[&original] = copy.get();
  copy->SetLocalPosition(original.LocalPosition());
  copy->SetLocalRotation(original.LocalRotation());
  copy->SetLocalScale(original.LocalScale());
  copy->_active = original._active;
  copy->_layer = original._layer;
  for (const auto& component : original._components) {
    Component& twin = AddAsleep(*copy, *component->_class);
    copies[component.get()] = &twin;
    for (const Field& field : component->_class->Fields())
      field.Type->Copy(Place(twin, field), Place(*component, field));
  }
  for (const auto& child : original._children) AttachAsleep(CopyOne(*child, copies), *copy);
  return copy;
}

std::unique_ptr<SceneObject> Tree::Copy(const SceneObject& original, Copies& copies) {
  auto copy = CopyOne(original, copies);
  // This has to wait for the whole tree: a field of the root may refer to its last child, which is
  // not in the map while the root is being copied.
  for (Component* component : copy->GetAllInTree<Component>())
    for (const Field& field : component->_class->Fields()) field.Type->Redirect(Place(*component, field), copies);
  return copy;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
  Copies copies;
  return Tree::Attach(Tree::Copy(original, copies), parent ? *parent : Scene::Instance().Root());
}
SceneObject& Instantiate(const std::string& path, SceneObject* parent) {
  // The pointer from Load lives until the end of this statement, so the template lasts while it is
  // copied.
  return Instantiate(*Template::Load(path)->Root, parent);
}
Component& InstantiateComponent(const Component& original, SceneObject* parent) {
  Copies copies;
  auto copy = Tree::Copy(original.Object(), copies);
  auto& component = static_cast<Component&>(*copies.at(&original));
  Tree::Attach(std::move(copy), parent ? *parent : Scene::Instance().Root());
  return component;
}
}  // namespace engine
