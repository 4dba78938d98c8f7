#pragma once
#include <concepts>
#include <functional>
#include <optional>
#include <string>

#include "database/SqlValue.h"

namespace game {
// How a member of a row is stored in its column.
template <class T>
struct ColumnForm;

template <class T>
  requires std::integral<T> || std::is_enum_v<T>
struct ColumnForm<T> {
  static constexpr const char* Type = "INTEGER NOT NULL";
  static SqlValue ToSql(T value) { return int64_t(value); }
  static T FromSql(SqlValue value) { return T(SqlInteger(value)); }
};
template <std::floating_point T>
struct ColumnForm<T> {
  static constexpr const char* Type = "REAL NOT NULL";
  static SqlValue ToSql(T value) { return double(value); }
  static T FromSql(SqlValue value) { return T(SqlNumber(value)); }
};
template <>
struct ColumnForm<std::string> {
  static constexpr const char* Type = "TEXT NOT NULL";
  static SqlValue ToSql(const std::string& value) { return value; }
  static std::string FromSql(SqlValue value) {
    auto* text = std::get_if<std::string>(&value);
    return text ? std::move(*text) : SqlText(value);
  }
};
// An empty optional is NULL.
template <class T>
struct ColumnForm<std::optional<T>> {
  static constexpr const char* Type = *ColumnForm<T>::Type == 'T' ? "TEXT" : "INTEGER";
  static SqlValue ToSql(const std::optional<T>& value) { return value ? ColumnForm<T>::ToSql(*value) : SqlValue(); }
  static std::optional<T> FromSql(SqlValue value) {
    if (IsNull(value)) return {};
    return ColumnForm<T>::FromSql(std::move(value));
  }
};

struct ColumnName {
  const char* Name;
  const char* Type;  // as in the table's creation
};

// A column and the member that it keeps. Columns that came after a table's first version stand last, in the order in
// which they came, and their type has a default: older files get them when they are opened.
template <class E>
struct Column : ColumnName {
  template <class M, class Owner>
    requires std::derived_from<E, Owner>
  Column(const char* name, M Owner::* member, const char* type = ColumnForm<M>::Type)
      : ColumnName{name, type},
        Get([member](const E& row) { return ColumnForm<M>::ToSql(row.*member); }),
        Set([member](E& row, SqlValue value) { row.*member = ColumnForm<M>::FromSql(std::move(value)); }) {}

  std::function<SqlValue(const E&)> Get;
  std::function<void(E&, SqlValue)> Set;
};

// The one place that knows a table's name and columns. The first column is its key, "id".
template <class E>
struct TableOf {
  const char* Name;
  std::vector<Column<E>> Columns;
  const char* Rule = "";  // for the whole table, as "UNIQUE(event_id, mission_type)"
};

// The type of a number or flag that came after the table's first version.
constexpr auto AddedLater = "INTEGER NOT NULL DEFAULT 0";
// Keys: given by the program, or counted by the database.
constexpr auto GivenKey = "INTEGER NOT NULL PRIMARY KEY", CountedKey = "INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT";
}  // namespace game
