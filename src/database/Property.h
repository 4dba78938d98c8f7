#pragma once
#include "foundation/Namespace.h"

namespace game {
// One key of a table of keys and values, as a member of the table's DAO:
//   Property<int> WinStreak{this, "win_streak"};
// WinStreak() reads it and WinStreak.Set(3) stores it. Each goes to the table.
template <class T, class Dao>
class TableProperty {
 public:
  // `otherwise` is what a table without the key says.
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
