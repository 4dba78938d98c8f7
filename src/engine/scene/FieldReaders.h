/*
 * Turns parsed values into members of components and records through untyped pointers.
 * FieldFunctions casts such a pointer back to its type and passes it to FieldReader, and
 * FieldTypeOf bundles these functions for the entries that FieldList collects. FieldReader chooses
 * the way by type: records go field by field through ReadRecord, references are looked up from the
 * root, containers recurse into their items, and the rest ends in the Read overloads. A reader
 * reports a bad value by throwing; ReadRecord gathers the errors of one record, and ReadRecordFile
 * leaves them to Guarded.
 */
#pragma once
#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <stdexcept>

#include "engine/files/Resources.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Value.h"

// Reads fields of every type. Only source files that register a component or read a record need this.
namespace engine {
// Without names, an enumeration is written as a number in files.
template <class E>
concept HasNames = requires { EnumNames<E>::Names; };

// FieldReader falls back on these overloads for types that need no root to be read.
void Read(bool& field, const Value& value);
void Read(int& field, const Value& value);
void Read(float& field, const Value& value);
void Read(std::string& field, const Value& value);
void Read(Vec2& field, const Value& value);
void Read(Vec3& field, const Value& value);
void Read(Vec4& field, const Value& value);
void Read(Colour& field, const Value& value);  // "#RRGGBB" or "#RRGGBBAA"
// The offsets in `fields` are added to `record`, so both must belong to the same class; nothing
// checks this.
void ReadRecord(void* record, const std::vector<Field>& fields, const Value& value, SceneObject* root);
// Finds the object that a path names, from the root of the file; throws when there is none.
SceneObject& ObjectAt(const Value& path, SceneObject* root);
// If the object stands in for a missing template, adds the component that is expected there. Otherwise returns null.
Component* StandIn(SceneObject& object, std::type_index type);

template <class T>
concept IsRecord = std::is_base_of_v<Record, T>;

// Lists the fields once for each record type, at the first call, from a default-made example. The
// offsets measured on it hold for every other T. The example may go afterwards, because a Field
// keeps just a name, an offset and a pointer to a static table.
template <class T>
const std::vector<Field>& FieldsOfRecord() {
  static const std::vector<Field> fields = [] {
    T example{};
    FieldList list(&example);
    example.ListFields(list);
    // Without the move the list would be copied, since it is a member of a local and not a local
    // itself.
    return std::move(list.Fields);
  }();
  return fields;
}

template <class T>
struct FieldReader {
  static void Read(T& field, const Value& value, SceneObject* root) {
    if constexpr (IsRecord<T>) {
      ReadRecord(&field, FieldsOfRecord<T>(), value, root);
    } else if constexpr (std::is_enum_v<T> && HasNames<T>) {
      // The place in `Names` becomes the value: a name at index 2 gives T(2). The list must
      // therefore follow the values from 0 on without gaps. An unknown name throws before the
      // field is touched.
      const std::string name = value.Text();
      const auto& names = EnumNames<T>::Names;
      const auto found = std::find(std::begin(names), std::end(names), name);
      if (found == std::end(names)) throw std::runtime_error("no such name: " + name);
      field = T(found - std::begin(names));
    } else if constexpr (std::is_enum_v<T>) {
      field = T(value.Integer());
    } else {
      // The qualified name is needed, because a plain `Read` would find the member function around
      // it, which takes three parameters.
      engine::Read(field, value);
    }
  }
  static void Redirect(T& field, const Copies& copies) {
    if constexpr (IsRecord<T>)
      for (const Field& f : FieldsOfRecord<T>()) f.Type->Redirect(reinterpret_cast<char*>(&field) + f.Offset, copies);
  }
  static bool IsMissing(const T& field) {
    if constexpr (IsRecord<T>)
      for (const Field& f : FieldsOfRecord<T>())
        if (f.Type->IsMissing(reinterpret_cast<const char*>(&field) + f.Offset)) return true;
    return false;
  }
};

template <class T>
struct FieldReader<Ref<T>> {
  static void Read(Ref<T>& field, const Value& value, SceneObject* root) {
    SceneObject& object = ObjectAt(value, root);
    if constexpr (std::is_same_v<T, SceneObject>) {
      field = &object;
    } else {
      T* component = object.template Get<T>();
      if (!component) component = static_cast<T*>(StandIn(object, typeid(T)));
      if (!component) throw std::runtime_error("no component of that class at '" + value.Text() + "'");
      field = component;
    }
  }
  static void Redirect(Ref<T>& field, const Copies& copies) {
    // Only targets inside the copied template are in the map. A reference to anything else keeps
    // its target.
    if (const auto copy = copies.find(field.Get()); copy != copies.end()) field = static_cast<T*>(copy->second);
  }
  static bool IsMissing(const Ref<T>& field) { return !field; }
};
template <class T>
struct FieldReader<OptionalRef<T>> : FieldReader<Ref<T>> {
  // Read and Redirect come from the reader of Ref, so a path that leads nowhere still throws. Only
  // an empty reference is accepted here.
  static bool IsMissing(const OptionalRef<T>&) { return false; }
};

// An asset, by its path. A missing one is an error, and is replaced by a placeholder if its class has one.
template <class T>
struct FieldReader<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& field, const Value& value, SceneObject*) {
    // The field may point to a const asset, while the loader is asked for the plain class.
    if (auto found = Resources::Instance().Load<std::remove_const_t<T>>(value.Text())) {
      field = std::move(found);
      return;
    }
    // Set before the throw, so that the mistake is reported and the field still has something to
    // show.
    if constexpr (requires { T::Placeholder(); }) field = T::Placeholder();
    throw std::runtime_error("nothing at '" + value.Text() + "'");
  }
  // Copy assigns the pointer, so both sides share one asset and there is nothing to redirect.
  static void Redirect(std::shared_ptr<T>&, const Copies&) {}
  static bool IsMissing(const std::shared_ptr<T>&) { return false; }
};

template <class T>
struct FieldReader<std::vector<T>> {
  // Builds the list aside and replaces the old one at the end. One bad item, even one wrong field
  // of a record in it, throws and leaves the whole old list in place.
  static void Read(std::vector<T>& field, const Value& value, SceneObject* root) {
    std::vector<T> items(value.Size());
    for (size_t i = 0; i < items.size(); ++i) FieldReader<T>::Read(items[i], value[i], root);
    field = std::move(items);
  }
  static void Redirect(std::vector<T>& field, const Copies& copies) {
    for (T& item : field) FieldReader<T>::Redirect(item, copies);
  }
  // An empty list is not missing; a single empty required reference in it is enough to make it so.
  static bool IsMissing(const std::vector<T>& field) {
    return std::any_of(field.begin(), field.end(), FieldReader<T>::IsMissing);
  }
};

template <class T>
struct FieldReader<std::map<std::string, T>> {
  static void Read(std::map<std::string, T>& field, const Value& value, SceneObject* root) {
    // Filled aside for the same reason as the vector: an error in one entry keeps the old map.
    std::map<std::string, T> items;
    value.ForEach([&](const std::string& key, const Value& item) { FieldReader<T>::Read(items[key], item, root); });
    field = std::move(items);
  }
  static void Redirect(std::map<std::string, T>& field, const Copies& copies) {
    for (auto& [key, item] : field) FieldReader<T>::Redirect(item, copies);
  }
  static bool IsMissing(const std::map<std::string, T>& field) {
    return std::any_of(field.begin(), field.end(), [](auto& item) { return FieldReader<T>::IsMissing(item.second); });
  }
};

// The casts check nothing: each pointer must really lead to a T. FieldList::Add sees to that by
// taking the address and the type from the same member.
template <class T>
struct FieldFunctions {
  static void Read(void* field, const Value& value, SceneObject* root) {
    FieldReader<T>::Read(*static_cast<T*>(field), value, root);
  }
  // A plain assignment, so copied references still point into the original until Redirect has run.
  static void Copy(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
  static void Redirect(void* field, const Copies& copies) { FieldReader<T>::Redirect(*static_cast<T*>(field), copies); }
  static bool IsMissing(const void* field) { return FieldReader<T>::IsMissing(*static_cast<const T*>(field)); }
};
// The order must be that of the members of FieldType. The table is static, so a Field can keep its
// address.
template <class T>
const FieldType FieldTypeOf = {FieldFunctions<T>::Read, FieldFunctions<T>::Copy, FieldFunctions<T>::Redirect,
                               FieldFunctions<T>::IsMissing};

// A data record from a JSON file below content/; none when the file is absent. Wrong fields keep their defaults.
template <class T>
std::shared_ptr<T> ReadRecordFile(const std::string& path) {
  const auto file = Value::FromFile(path);
  if (!file) return nullptr;
  auto record = std::make_shared<T>();
  // The root is null, so a reference in a data file fails in ObjectAt. The record is returned even
  // after mistakes, with its right fields filled in.
  Guarded(path + ".json", [&] { ReadRecord(record.get(), FieldsOfRecord<T>(), *file, nullptr); });
  return record;
}
}  // namespace engine
