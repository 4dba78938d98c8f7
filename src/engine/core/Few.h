#pragma once
#include <algorithm>
#include <array>
#include <initializer_list>

#include "engine/core/Log.h"

namespace engine {
// A list of limited length that never allocates memory, for lists that are built in every frame.
template <class T, size_t Room>
class Few {
 public:
  Few() = default;
  Few(std::initializer_list<T> items) {
    for (const T& item : items) push_back(item);
  }
  void push_back(const T& item) {
    Assert(_count < Room, "no room left");
    _items[_count++] = item;
  }
  bool empty() const { return _count == 0; }
  size_t size() const { return _count; }
  T& operator[](size_t at) { return _items[at]; }
  T& front() { return _items[0]; }
  T& back() { return _items[_count - 1]; }
  T* begin() { return _items.data(); }
  T* end() { return begin() + _count; }
  const T& operator[](size_t at) const { return _items[at]; }
  const T* begin() const { return _items.data(); }
  const T* end() const { return begin() + _count; }

 private:
  std::array<T, Room> _items{};
  size_t _count = 0;
};
}  // namespace engine
