#pragma once
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {
// A part of the engine of which one exists while an engine runs, reachable from everywhere.
template <class T>
class Single {
 public:
  static T& Instance() {
    if (!_instance) throw std::logic_error(std::string("no engine runs, but this was asked for: ") + typeid(T).name());
    return *_instance;
  }
  static T* Find() { return _instance; }
  Single(const Single&) = delete;
  Single& operator=(const Single&) = delete;

 protected:
  Single() { _instance = static_cast<T*>(this); }
  ~Single() { _instance = nullptr; }

 private:
  inline static T* _instance = nullptr;
};
}  // namespace engine
