#pragma once
#include <any>

#include "database/Column.h"

namespace game {
// A JSON document of the server. It is stored as it came, and parsed by the first call of As.
class StoredJson {
 public:
  StoredJson() = default;
  StoredJson(std::optional<std::string> text) : _text(std::move(text)) {}

  // Nothing if the server sent no document.
  const std::optional<std::string>& Text() const { return _text; }
  // Makes a T from the text, the first time only: event->Data.As<MarathonEventData>().
  template <class T>
  T& As() const {
    if (!_read.has_value()) _read = std::make_shared<T>(_text.value_or(""));
    return *std::any_cast<std::shared_ptr<T>&>(_read);
  }
  bool operator==(const StoredJson& other) const { return _text == other._text; }

 private:
  std::optional<std::string> _text;
  mutable std::any _read;
};

template <>
struct ColumnForm<StoredJson> {
  static constexpr const char* Type = "TEXT DEFAULT NULL";
  static SqlValue ToSql(const StoredJson& json) { return ColumnForm<std::optional<std::string>>::ToSql(json.Text()); }
  static StoredJson FromSql(SqlValue value) {
    return ColumnForm<std::optional<std::string>>::FromSql(std::move(value));
  }
};
}  // namespace game
