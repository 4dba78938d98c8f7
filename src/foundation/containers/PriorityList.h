#pragma once
#include <algorithm>
#include <vector>

#include "foundation/containers/SteadyIterator.h"

namespace game {
// A sorted list: the highest order comes first, and equal ones in the order in which they were added.
template <class T>
class PriorityList {
 public:
  struct Entry {
    T Value;
    int Order;
    int InsertionIndex;
  };

  // Returns the index of the new item.
  int Add(T item, int order) {
    const auto place = std::ranges::upper_bound(_items, order, std::greater(), &Entry::Order);
    const int index = int(place - _items.begin());
    _items.insert(place, {std::move(item), order, _insertionCounter++});
    ++_changes;
    return index;
  }
  int Count() const { return int(_items.size()); }
  const T& operator[](int index) const { return GetItem(index).Value; }
  const Entry& GetItem(int index) const { return _items.at(size_t(index)); }
  // Replaces the value at this index, and keeps its order.
  void Set(int index, T value) {
    _items.at(size_t(index)).Value = std::move(value);
    ++_changes;
  }

  // The first place of an equal value, or -1.
  int IndexOf(const T& item) const {
    const auto found = std::ranges::find(_items, item, &Entry::Value);
    return found == _items.end() ? -1 : int(found - _items.begin());
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  // Removes the first equal value. Returns whether there was one.
  bool Remove(const T& item) { return RemoveAt(IndexOf(item)); }
  bool RemoveAt(int index) {
    if (index < 0 || index >= Count()) return false;
    _items.erase(_items.begin() + index);
    ++_changes;
    return true;
  }
  void Clear() {
    _items.clear();
    _insertionCounter = 0;
    ++_changes;
  }

  // Returns a copy, for loops that change the list.
  std::vector<T> GetDataList() const {
    std::vector<T> values;
    values.reserve(_items.size());
    for (const Entry& entry : _items) values.push_back(entry.Value);
    return values;
  }

  auto begin() const { return Iterator(_items.begin(), _changes); }
  auto end() const { return Iterator(_items.end(), _changes); }

 private:
  using Iterator = SteadyIterator<typename std::vector<Entry>::const_iterator, &Entry::Value>;
  std::vector<Entry> _items;
  int _insertionCounter = 0;
  unsigned _changes = 0;
};
}  // namespace game
