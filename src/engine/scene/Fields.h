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

// Lets templates and data files fill the members of components and records. A class lists its fields once, at its end:
// FIELDS(Base, _closeButton, _title). Templates then call them "CloseButton" and "Title".
namespace engine {
class SceneObject;
class Value;

// Maps each object and component of a template to its copy.
using Copies = std::unordered_map<const Life*, Life*>;

// What the engine can do with a field. `Read` throws on a wrong value. The field then stays as it was, except that a
// missing picture becomes a placeholder, and that a record takes over all of its fields that are right.
struct FieldType {
  void (*Read)(void* field, const Value& value, SceneObject* root);
  void (*Copy)(void* to, const void* from);
  void (*Redirect)(void* field, const Copies& copies);
  bool (*IsMissing)(const void* field);  // true for a required reference that is empty
};
struct Field {
  std::string Name;
  std::ptrdiff_t Offset;
  const FieldType* Type;
};

template <class T>
extern const FieldType FieldTypeOf;
// Reads a field of type T from a file, see FieldReaders.h. Other headers specialise it for their own types.
template <class T>
struct FieldReader;
// Specialise this for an enumeration whose values are written by name in files. It lists the names, from value 0 on.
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

// Base of plain records that are read from data files or are fields of a component.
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
