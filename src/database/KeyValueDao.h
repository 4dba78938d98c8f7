#pragma once
#include "database/DaoBase.h"
#include "database/Property.h"
#include "foundation/texts/TextForm.h"

namespace game {
struct KeyValueEntity {
  std::optional<int> Id{};
  std::string Key{}, Value{};
  static const TableOf<KeyValueEntity> Table;
};

// Base of tables of named values, all kept as texts. A key that is cleared keeps its row, with the value "unset".
class KeyValueDao : public AutoIncrementDao<KeyValueEntity> {
 public:
  static constexpr std::string_view UnsetValue = "unset";

  explicit KeyValueDao(const char* table) : AutoIncrementDao(table) {}

  // T is bool, int, int64_t, double or std::string. A text that cannot be read as a T counts as missing; a bool is true
  // for any text but "unset".
  template <class T>
  T GetValue(std::string_view key, T otherwise = {}) {
    const Row row = FindByKey(key);
    if (!row) return otherwise;
    if constexpr (std::same_as<T, std::string>)
      return row->Value;
    else if constexpr (std::same_as<T, bool>)
      return row->Value != UnsetValue;
    else
      return ParseNumber<T>(row->Value).value_or(otherwise);
  }
  template <class T>
  void SetValue(std::string_view key, const T& value) {
    if constexpr (std::same_as<T, bool>)
      SetText(key, value ? "set" : UnsetValue);
    else
      SetText(key, TextOf(value));
  }

  bool HasKey(std::string_view key) { return GetValue<bool>(key); }
  void UnsetKey(std::string_view key) { SetText(key, UnsetValue); }
  // Deletes the row, unlike UnsetKey.
  void DeleteValue(std::string_view key);

  template <class T>
  using Property = TableProperty<T, KeyValueDao>;

 private:
  // Old files may hold a key twice: the first one counts.
  Row FindByKey(std::string_view key);
  void SetText(std::string_view key, std::string_view value);
};
}  // namespace game
