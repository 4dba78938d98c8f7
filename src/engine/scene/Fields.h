#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

// How templates and data files fill the members of components and records. A class lists its fields once, last in the
// class: FIELDS(Base, _closeButton, _title) - templates then name them "CloseButton" and "Title".
namespace engine {
class SceneObject;
class Value;

// From an object of the template to its copy.
using Copies = std::unordered_map<const Life*, Life*>;

// What can be done with a field, whatever class it belongs to. `Read` throws on a wrong value and leaves the field
// then.
struct FieldType {
  void (*Read)(void* field, const Value& value, SceneObject* root);
  void (*Copy)(void* to, const void* from);
  void (*Redirect)(void* field, const Copies& copies);
  bool (*IsMissing)(const void* field);  // a required reference that names nothing
};
struct Field {
  std::string Name;
  std::ptrdiff_t Offset;
  const FieldType* Type;
};

template <class T>
extern const FieldType FieldTypeOf;
// How a type is read, see FieldReaders.h. Headers specialise it for types of their own.
template <class T>
struct FieldReader;
// Specialise for an enumeration whose values files give by name: the names in order, from 0.
template <class E>
struct EnumNames;

class FieldList {
 public:
  explicit FieldList(const void* object) : _object(static_cast<const char*>(object)) {}
  template <class... M>
  void Add(std::string_view names, M&... members) {
    (AddOne(names, &members, &FieldTypeOf<M>), ...);
  }
  std::vector<Field> Fields;

 private:
  void AddOne(std::string_view& names, const void* member, const FieldType* type);
  const char* _object;
};

// Base of plain records that are read from data files or stand inside a component's fields.
struct Record {
  template <class L>
  void ListFields(L&) {}
};

#define FIELDS(Base, ...)                \
 public:                                 \
  template <class L>                     \
  void ListFields(L& list) {             \
    Base::ListFields(list);              \
    list.Add(#__VA_ARGS__, __VA_ARGS__); \
  }
}  // namespace engine
