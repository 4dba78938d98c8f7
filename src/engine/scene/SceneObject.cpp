/*
 * Keeps the tree of objects and searches it by path, parent and activity. A parent owns its
 * children, and each child points back to it; Detach undoes both links and hands the ownership to
 * SetParent, which hangs the object elsewhere, or to DestroyNow, which buries it in the scene.
 * Destroy merely queues an object until Scene::EndFrame calls DestroyNow.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tree.h"

namespace engine {
namespace {
uint64_t nextId = 1;  // never reused: the last tie-break of hit tests
}

SceneObject::SceneObject(std::string name) : _name(std::move(name)), _id(nextId++) {}
SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
  return Tree::Attach(Tree::Make(std::move(name)), parent ? *parent : Scene::Instance().Root());
}

std::string SceneObject::Path() const {
  // The scene's root is left out, so an object right below it, or one without a parent, yields
  // just its name.
  return _parent && !_parent->_isRoot ? _parent->Path() + "/" + _name : _name;
}

bool SceneObject::Contains(const SceneObject& other) const {
  const SceneObject* object = &other;
  while (object && object != this) object = object->_parent;
  return object;
}

// These messages are built only after a mistake, because lists move their rows around while they scroll.
std::unique_ptr<SceneObject> SceneObject::Detach() {
  if (!_parent) Assert(false, "an object that is gone stays where it was: " + _name);
  auto& brothers = _parent->_children;
  const auto self = std::find_if(brothers.begin(), brothers.end(), [&](auto& each) { return each.get() == this; });
  // Ownership leaves the slot before the erase, which would otherwise delete the object.
  auto owned = std::move(*self);
  brothers.erase(self);
  _parent = nullptr;
  return owned;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorld) {
  if (!parent) parent = &Scene::Instance().Root();
  if (parent == _parent) return;
  // Contains is also true for the object itself, so this covers hanging it below itself directly.
  if (Contains(*parent)) Assert(false, "an object cannot hang below itself: " + _name);
  // Read before the move, because the placement in the world depends on the old parents.
  const Vec3 position = Position(), scale = WorldScale();
  const Quat rotation = Rotation();
  const bool wasActive = IsActiveInTree();
  parent->_children.push_back(Detach());
  _parent = parent;
  Changed();
  if (keepWorld) {
    SetPose(position, rotation);
    const Vec3 outer = parent->WorldScale();
    Vec3 local = LocalScale();
    // A world scale of 6 below a parent scaled by 2 becomes 3. On an axis where the parent's scale
    // is 0 there is no answer, and the local scale stays.
    for (int i = 0; i < 3; ++i)
      if (outer[i] != 0) local[i] = scale[i] / outer[i];
    SetLocalScale(local);
  }
  // Needed only when the move changed the activity, for instance from an active parent to an
  // inactive one.
  if (IsActiveInTree() != wasActive) Tree::Refresh(*this);
}

bool SceneObject::IsActiveInTree() const {
  // Climbs to the first inactive object or to the top, so one inactive parent is enough for false.
  const SceneObject* object = this;
  while (object->_active && object->_parent) object = object->_parent;
  return object->_active && object->_isRoot;  // templates hang below no scene: they never wake
}
void SceneObject::SetActive(bool active) {
  if (active == _active) return;
  _active = active;
  Tree::Refresh(*this);
}

void SceneObject::SetLayerInTree(int layer) {
  _layer = layer;
  for (const auto& child : _children) child->SetLayerInTree(layer);
}

const ComponentClass& SceneObject::ClassOf(std::type_index type) {
  return ComponentClass::Of(type);
}
Component& SceneObject::Add(const ComponentClass& kind) {
  Component& component = Tree::AddAsleep(*this, kind);
  component.Refresh();
  return component;
}

// Takes one name off the path per level. The first child of that name decides: with two called
// "Panel", the second is never searched, even if only it holds the "Title" of "Panel/Title".
SceneObject* SceneObject::Find(std::string_view path) {
  if (path.empty()) return this;
  const size_t slash = path.find('/');
  for (const auto& child : _children)
    if (child->_name == path.substr(0, slash))
      return slash == path.npos ? child.get() : child->Find(path.substr(slash + 1));
  return nullptr;
}

void SceneObject::Destroy() {
  Assert(!_isRoot, "the scene's root stays");
  // An object queued twice is destroyed once, as the second reference is null by then.
  Scene::Instance()._condemned.push_back(this);
}

void SceneObject::DestroyNow() {
  Assert(!_isRoot, "the scene's root stays");
  // Hooks may destroy this very object; the reference shows it without touching the members.
  const Ref<SceneObject> self = this;
  // Hooks may move objects out of this tree, or add new ones, which get their last hooks in the second round.
  std::vector<Ref<Component>> left;
  for (int round = 0; round < 2; ++round) {
    // Collected as references before any hook runs, since a hook may destroy components or change
    // the tree.
    std::vector<Ref<Component>> all;
    for (Component* component : GetAllInTree<Component>())
      if (!component->_hasLeft) all.push_back(component);
    for (const auto& component : all) {
      // Skips what an earlier hook destroyed or moved out of this tree; a component moved away
      // lives on.
      if (!component || !Contains(component->Object())) continue;
      component->Farewell();
      left.push_back(component);
    }
    if (!self) return;  // a hook has done it already
  }
  // Lives end only after all the farewells, so that components can still reach each other in their
  // last hooks.
  for (const auto& reference : left)
    if (Component* component = reference.Get()) {
      component->EndLife();
      component->EndRoutines();
    }
  Tree::ForEachObject(*this, [](SceneObject& object) { object.EndLife(); });
  // Without a parent, no other object of the tree owns this one, and nothing is buried.
  if (_parent) Scene::Instance().Bury(Detach());
}

void SceneObject::DestroyNow(Component& component) {
  const Ref<Component> self = &component;
  component.Farewell();
  // The farewell may already have destroyed the component, and then the rest is done.
  if (!self) return;
  component.EndLife();
  component.EndRoutines();
  auto& brothers = component._object->_components;
  const auto place = std::find_if(brothers.begin(), brothers.end(), [&](auto& c) { return c.get() == &component; });
  // The scene takes the component over first, so the erase drops an empty slot and the memory
  // lasts until EndFrame.
  Scene::Instance().Bury(std::move(*place));
  brothers.erase(place);
}
}  // namespace engine
