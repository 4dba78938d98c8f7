#pragma once
#include "foundation/Namespace.h"

namespace game {
// One key of a table of keys and values, as a member of the table's DAO:
//   Property<int> WinStreak{this, "win_streak"};
// WinStreak() reads it and WinStreak.Set(3) stores it. Both use the table, and keep nothing in memory.
template <class T, class Dao>
class TableProperty {
 public:
  // `otherwise` is the value while the key is missing.
  TableProperty(Dao* table, const char* key, T otherwise = {}) : _table(table), _key(key), _otherwise(otherwise) {}
  TableProperty(const TableProperty&) = delete;

  T operator()() const { return _table->template GetValue<T>(_key, _otherwise); }
  void Set(const T& value) const { _table->template SetValue<T>(_key, value); }

 private:
  Dao* const _table;
  const char* const _key;
  const T _otherwise;
};
}  // namespace game
