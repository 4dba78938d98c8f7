#pragma once
#include "database/Column.h"
#include "engine/core/Base64.h"
#include "foundation/logging/LogManager.h"
#include "protocol/Messages.h"

namespace game {
// Messages of the server that a text column keeps whole.
inline std::string ToStoredText(const google::protobuf::Message& message) {
  return ToBase64(message.SerializeAsString());
}
// Nothing for an empty text, and, with an error in the log, for one that holds no such message.
template <class M>
std::optional<M> FromStoredText(std::string_view text) {
  if (text.empty()) return {};
  const auto bytes = FromBase64(text);
  auto message = bytes ? ParseMessage<M>(*bytes) : std::nullopt;
  if (!message) LogManager::LogError(LogTag::Database, "A stored {} is damaged", M::descriptor()->name());
  return message;
}
template <std::derived_from<google::protobuf::Message> M>
struct ColumnForm<M> {
  static constexpr const char* Type = "TEXT NOT NULL";
  static SqlValue ToSql(const M& message) { return ToStoredText(message); }
  static M FromSql(SqlValue value) { return FromStoredText<M>(SqlText(value)).value_or(M()); }
};
}  // namespace game
