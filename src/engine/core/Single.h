#pragma once
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace engine {
// Base of classes with one object in each engine, which all code finds by Instance(). While a second object exists,
// Instance() returns that one: tests use this to read the files of a game.
template <class T>
class Single {
 public:
  static T& Instance(std::source_location place = std::source_location::current()) {
    if (!_instance) Assert(false, "no engine runs, but this was asked for: " + TypeName(typeid(T)), place);
    return *Find();
  }
  static T* Find() { return static_cast<T*>(_instance); }
  Single(const Single&) = delete;
  Single& operator=(const Single&) = delete;

 protected:
  Single() : _hidden(_instance) { _instance = this; }
  ~Single() { _instance = _hidden; }

 private:
  Single* const _hidden;
  inline static Single* _instance = nullptr;
};
}  // namespace engine
