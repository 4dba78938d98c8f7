/*
 * Builds a JSON object as text without its outer braces, so that members are joined by plain
 * appending and an empty text means an empty object.
 */
#include "analytics/Payload.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"

namespace game {
Payload Payload::FromText(std::string_view json) {
  Assert(json.size() >= 2 && json.front() == '{' && json.back() == '}', "not the text of a JSON object");
  Payload payload;
  payload._members = json.substr(1, json.size() - 2);
  return payload;
}

Payload& Payload::Append(const Payload& other) & {
  if (!_members.empty() && !other._members.empty()) _members += ',';
  _members += other._members;
  return *this;
}

void Payload::BeginMember(std::string_view key) {
  if (_members.empty())
    _members.reserve(512);
  else
    _members += ',';
  Write(key);
  _members += ':';
}

// Nearly all texts need no escaping, and are copied as they are.
void Payload::Write(std::string_view text) {
  // Bytes beyond ASCII fail this test whether char is signed or not. They go to the library, which
  // replaces invalid UTF-8 instead of throwing.
  const auto isPlain = [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; };
  if (std::ranges::all_of(text, isPlain))
    (_members += '"').append(text) += '"';
  else
    _members += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}
}  // namespace game
