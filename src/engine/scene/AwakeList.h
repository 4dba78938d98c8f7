#pragma once
#include <vector>

#include "engine/core/Ref.h"

namespace engine {
// Lists the components of one class that are awake, so that nobody has to search the scene for them.
template <class T>
class AwakeList {
 public:
  // Each component calls this in its `Enabled`, and may do so again and again.
  void Add(T& component) {
    if (component.IsListed) return;
    component.IsListed = true;
    // In headless runs nobody calls Tidy each frame, so the list tidies itself before it grows.
    if (_all.size() == _all.capacity()) Tidy();
    _all.push_back(&component);
  }
  // In the order in which they woke up.
  const std::vector<Ref<T>>& Tidy() {
    std::erase_if(_all, [](const Ref<T>& entry) {
      T* component = entry.Get();
      return !component || !(component->IsListed = component->IsAwake());
    });
    return _all;
  }

 private:
  std::vector<Ref<T>> _all;
};
}  // namespace engine
