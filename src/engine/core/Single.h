#pragma once
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {
// A part of the engine of which one exists while an engine runs, reachable from everywhere. A second one hides the
// first until it goes: tests look at a game's files through another.
template <class T>
class Single {
 public:
  static T& Instance() {
    if (!_instance) throw std::logic_error(std::string("no engine runs, but this was asked for: ") + typeid(T).name());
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
