#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"

namespace game {
// Returns the item of the lowest priority first. Items of equal priority come in the order that this heap gives them,
// and not in that of their arrival. The order of downloads relies on it, and std::priority_queue has another one.
template <class T, class IsBefore = std::less<int>>
class PriorityQueue {
 public:
  int Count() const { return int(_heap.size()); }

  void Enqueue(T item, int priority) {
    _heap.push_back({std::move(item), priority});
    for (size_t i = _heap.size() - 1; i > 0 && Before(i, (i - 1) / 2); i = (i - 1) / 2)
      std::swap(_heap[i], _heap[(i - 1) / 2]);
  }
  const T& Peek() const {
    Assert(!_heap.empty(), "The priority queue is empty.");
    return _heap.front().Item;
  }
  T Dequeue() {
    Assert(!_heap.empty(), "The priority queue is empty.");
    std::swap(_heap.front(), _heap.back());
    T item = std::move(_heap.back().Item);
    _heap.pop_back();
    for (size_t i = 0;;) {
      size_t first = i;
      for (const size_t child : {2 * i + 1, 2 * i + 2})
        if (child < _heap.size() && Before(child, first)) first = child;
      if (first == i) return item;
      std::swap(_heap[i], _heap[first]);
      i = first;
    }
  }

 private:
  struct Entry {
    T Item;
    int Priority;
  };
  bool Before(size_t a, size_t b) const { return IsBefore()(_heap[a].Priority, _heap[b].Priority); }
  std::vector<Entry> _heap;
};
}  // namespace game
