#pragma once
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace engine {
// A part of the engine of which one exists while an engine runs, reachable from everywhere. A second one hides the
// first until it goes: tests look at a game's files through another.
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
