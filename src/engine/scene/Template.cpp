/*
 * Turns a JSON value into a tree of sleeping objects and hands such trees out as templates. A
 * Reader works on one file: Grow makes the objects and components, then Fill walks the same JSON
 * again to set placements and fields, since a field may refer to an object further down. Fill
 * relies on Grow having attached one child for each entry, in the same order. A mistake in a field
 * or property is logged and reading goes on, and a used template that is missing becomes a visible
 * placeholder.
 */
#include "engine/scene/Template.h"

#include "engine/drawing/Sorting.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Layers.h"
#include "engine/scene/RectFrame.h"
#include "engine/scene/Tree.h"
#include "engine/scene/Value.h"

namespace engine {
// Marks an object that stands in for a missing template. It is visible, and gets the components that references expect.
class MissingTemplate : public Component {};
COMPONENT(MissingTemplate);
// Gives a marked object a sleeping component of the wanted type, and returns null for other
// objects. Each call adds a new one without looking for one that is there, so that is up to the
// caller.
Component* StandIn(SceneObject& object, std::type_index type) {
  return object.Get<MissingTemplate>() ? &Tree::AddAsleep(object, ComponentClass::Of(type)) : nullptr;
}

namespace {
std::unique_ptr<SceneObject> MakeStandIn() {
  auto object = Tree::Make("");
  Tree::GetOrAddAsleep<MissingTemplate>(*object);
  Tree::GetOrAddAsleep<SpriteRenderer>(*object).SetSprite(Sprite::Placeholder());
  return object;
}

// Reads a file in two passes: first the tree, including the templates that it uses, then the fields, because their
// paths begin at this file's root.
class Reader {
 public:
  explicit Reader(std::string path) : _path(std::move(path)) {}

  // `_root` must be set before Fill, which hands it to the field readers. A root value that is no
  // object grows into an empty object, and then Fill throws out of this method.
  std::unique_ptr<SceneObject> ReadTree(const Value& file) {
    auto root = Grow(file);
    _root = root.get();
    Fill(*root, file);
    return root;
  }

 private:
  void Tell(const SceneObject& object, std::string_view field, std::string_view mistake) {
    Log::Error("{}.json: {}: {}: {}", _path, object.Name(), field, mistake);
  }
  // Turns an exception into a log line, so that a mistake costs only the step it happens in. Steps
  // are nested, and the innermost one reports.
  template <class F>
  void Try(const SceneObject& object, std::string_view field, F&& read) {
    try {
      read();
    } catch (const std::exception& error) {
      Tell(object, field, error.what());
    }
  }

  // Builds the tree. Values of the wrong kind are left out here, and reported by `Fill`.
  std::unique_ptr<SceneObject> Grow(const Value& node) {
    std::unique_ptr<SceneObject> object;
    if (!node.IsObject()) return Tree::Make("");
    Copies copies;
    // The used template comes first, so that the node's own name, components and children go on
    // top of the copy.
    if (const auto use = node.Find("use"); use && use->IsText()) {
      if (const auto used = Resources::Instance().Load<Template>(use->Text()))
        object = Tree::Copy(*used->Root, copies);
      else
        Log::Error("{}.json: no template {}", _path, use->Text()), object = MakeStandIn();
    }
    if (!object) object = Tree::Make("");
    if (const auto name = node.Find("name"); name && name->IsText()) object->SetName(name->Text());
    if (const auto components = node.Find("components"); components && components->IsObject())
      components->ForEach([&](const std::string& key, const Value&) {
        // A component that came with the used template is kept, and Fill sets its fields. Each key
        // adds one component at most, so for "AudioSource#2" the first must be there already, from
        // the template or an earlier key.
        if (Named(*object, key)) return;
        if (const ComponentClass* kind = ComponentClass::Find(key.substr(0, key.find('#'))))
          Tree::AddAsleep(*object, *kind);
        else
          Tell(*object, key, "no such component");
      });
    if (node.Find("size")) Tree::GetOrAddAsleep<RectFrame>(*object);
    ForEachChild(node, [&](const Value& child) { Tree::AttachAsleep(Grow(child), *object); });
    return object;
  }

  void Fill(SceneObject& object, const Value& node) {
    node.ForEach([&](const std::string& key, const Value& value) {
      // Left for the end of this method, when the children have theirs. An order of 2 in a child
      // and 10 here then add up to 12, and a sorting layer given here replaces the child's.
      if (key == "sorting" || key == "order" || key == "masked") return;
      Try(object, key, [&] {
        if (key == "name" || key == "use")
          value.Text();
        else if (key == "children")
          value.Size();
        else if (key == "components")
          value.ForEach([&](const std::string& kind, const Value& fields) { SetFields(object, kind, fields); });
        else if (key == "set")
          value.ForEach([&](const std::string& where, const Value& item) { SetInside(object, where, item); });
        else
          SetPlacement(object, key, value);
      });
    });
    // The node's own children stand behind those of the used template. With 2 from the template
    // and 3 in the file there are 5, so the index goes down to 2 and the first entry fills child
    // 2. An entry that is no object has an empty child too, which keeps the numbers in step.
    size_t index = object.Children().size();
    ForEachChild(node, [&](const Value&) { --index; });
    ForEachChild(node, [&](const Value& child) {
      SceneObject& grown = object.Child(index++);
      Try(object, "children", [&] { Fill(grown, child); });
    });
    // These come last, because they apply to all that is drawn from this object down.
    for (const char* key : {"sorting", "order", "masked"})
      if (const auto value = node.Find(key)) SetPlacement(object, key, *value);
  }

  template <class F>
  void ForEachChild(const Value& node, F&& call) {
    if (const auto children = node.Find("children"); children && children->IsArray())
      for (size_t i = 0; i < children->Size(); ++i) call((*children)[i]);
  }

  void SetFields(SceneObject& object, const std::string& kind, const Value& fields) {
    Component* component = Named(object, kind);
    // Grow has already reported a class that does not exist.
    if (!component) return;
    Try(object, kind, [&] {
      fields.ForEach([&](const std::string& field, const Value& item) { SetField(*component, field, item); });
    });
  }

  // "Title/TextRenderer.Text" is a component's field, "Title.active" a part of the object's own placement.
  void SetInside(SceneObject& base, const std::string& where, const Value& value) {
    const size_t dot = where.rfind('.');
    const std::string field = dot == where.npos ? "" : where.substr(dot + 1), owner = where.substr(0, dot);
    if (field.empty()) return Tell(base, where, "should end with a field, as \"Title/TextRenderer.Text\"");
    // The case of the first letter decides. "Title/TextRenderer.Text" gives the path "Title" and
    // the component "TextRenderer", while "Title.active" keeps all before the dot as the path. A
    // component's field must start with a capital to be reached from here.
    const bool isPlacement = std::islower(field[0]);
    const size_t slash = owner.rfind('/');
    const std::string path = isPlacement ? owner : slash == owner.npos ? "" : owner.substr(0, slash);
    SceneObject* object = base.Find(path);
    if (!object) return Tell(base, where, "no such object");
    if (isPlacement) return SetPlacement(*object, field, value);
    Component* component = Named(*object, slash == owner.npos ? owner : owner.substr(slash + 1));
    if (!component) return Tell(base, where, "no such component");
    SetField(*component, field, value);
  }

  void SetField(Component& component, const std::string& name, const Value& value) {
    Try(component.Object(), component.Class().Name + "." + name, [&] {
      for (const Field& field : component.Class().Fields())
        if (field.Name == name)
          return field.Type->Read(reinterpret_cast<char*>(&component) + field.Offset, value, _root);
      // Reached only when no field has the name, because the return above leaves the lambda at the
      // first match.
      throw std::runtime_error("no such field");
    });
  }

  void SetPlacement(SceneObject& object, const std::string& key, const Value& value) {
    Try(object, key, [&] {
      Vec3 vector(0);
      if (key == "at") {
        engine::Read(vector, value);
        object.SetLocalPosition(vector);
      } else if (key == "turn") {
        engine::Read(vector, value);
        object.SetLocalEuler(vector);
      } else if (key == "scale") {
        if (value.IsArray())
          engine::Read(vector, value);
        else
          vector = Vec3(float(value.Number()));
        object.SetLocalScale(vector);
      } else if (key == "size") {
        Vec2 size;
        engine::Read(size, value);
        Tree::GetOrAddAsleep<RectFrame>(object).SetSize(size);
      } else if (key == "active") {
        object.SetActive(value.Flag());
      } else if (key == "layer") {
        // Covers the whole tree, but runs before the children are filled, so a child with its own
        // layer keeps it.
        object.SetLayerInTree(LayerNumber(value.Text()));
      } else if (key == "sorting") {
        ForEachPlaceInOrder(object, [&](void* layer) { FieldTypeOf<SortingLayer>.Read(layer, value, _root); }, {});
      } else if (key == "order") {
        // The number is read before the walk, so a wrong value throws before any order has
        // changed.
        ForEachPlaceInOrder(object, {}, [step = int(value.Integer())](int& order) { order += step; });
      } else if (key == "masked") {
        const auto interaction = value.Flag() ? MaskInteraction::VisibleInsideMask : MaskInteraction::None;
        for (Renderer* renderer : object.GetAllInTree<Renderer>()) renderer->SetMaskInteraction(interaction);
      } else {
        throw std::runtime_error("no such property");
      }
    });
  }

  // Components with a place in the drawing order have a SortingLayer field, and others whose names end with "Order".
  static void ForEachPlaceInOrder(SceneObject& object, const std::function<void(void* layer)>& onLayer,
                                  const std::function<void(int& order)>& onOrder) {
    for (Component* component : object.GetAllInTree<Component>()) {
      const std::vector<Field>& fields = component->Class().Fields();
      const auto isLayer = [](const Field& field) { return field.Type == &FieldTypeOf<SortingLayer>; };
      // An int field whose name ends with "Order" does not count in a component without a
      // SortingLayer.
      if (std::none_of(fields.begin(), fields.end(), isLayer)) continue;
      for (const Field& field : fields) {
        void* const member = reinterpret_cast<char*>(component) + field.Offset;
        if (onLayer && isLayer(field)) onLayer(member);
        if (onOrder && field.Type == &FieldTypeOf<int> && field.Name.ends_with("Order"))
          onOrder(*static_cast<int*>(member));
      }
    }
  }

  // Finds a component by the name of its class; "AudioSource#2" is the second of that class.
  static Component* Named(const SceneObject& object, const std::string& key) {
    const size_t mark = key.find('#');
    // `place` counts down at each component of the class: for "AudioSource#2" it is 1 after the
    // first and 0 at the second. A number below 1 never gets to 0, so it finds nothing.
    int place = mark == key.npos ? 1 : std::atoi(key.c_str() + mark + 1);
    for (const auto& component : object.Components())
      if (component->Class().Name == key.substr(0, mark) && --place == 0) return component.get();
    return nullptr;
  }

  const std::string _path;
  // Not owned: it points into the tree that ReadTree returns, and is null while Grow runs.
  SceneObject* _root = nullptr;
};
}  // namespace

std::shared_ptr<Template> Template::Read(const std::string& path) {
  const std::string file = "Protoforms/" + path;
  const auto value = Value::FromFile(file);
  if (!value) return nullptr;
  auto made = std::make_shared<Template>();
  if (!Guarded(file, [&] { made->Root = Reader(file).ReadTree(*value); })) return nullptr;
  return made;
}

std::shared_ptr<Template> Template::Load(const std::string& path) {
  auto found = Resources::Instance().Load<Template>(path);
  if (!found) throw std::runtime_error("no template " + path);
  return found;
}
Template& Template::At(const std::string& path) {
  const auto found = Load(path);
  // `found` ends with this method, so the template needs another owner before a plain reference is
  // returned.
  Resources::Instance().Lend(found);
  return *found;
}

std::vector<std::string> Template::MissingReferences() const {
  std::vector<std::string> missing;
  // Covers the whole tree, including what was copied from used templates. Root must be set.
  for (Component* component : Root->GetAllInTree<Component>())
    for (const Field& field : component->Class().Fields())
      if (field.Type->IsMissing(reinterpret_cast<const char*>(component) + field.Offset))
        missing.push_back(component->Name() + "." + field.Name);
  return missing;
}
}  // namespace engine
