#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// One value of a JSON text that the server has sent: events, offers, rewards. Reading never fails, because the server
// may be newer than the game: a value that is missing or has another type is 0, an empty text or an empty list.
//   const auto event = ServerJson::Parse(text);
//   for (const ServerJson& step : event["steps"].Elements()) targets.push_back(step["target"].Integer());
class ServerJson {
 public:
  // A text that is no JSON is a missing value, with a line in the log.
  static ServerJson Parse(std::string_view text);

  bool IsMissing() const { return !_json; }
  ServerJson operator[](std::string_view key) const;
  std::vector<ServerJson> Elements() const;
  // The same with all keys in lower case, for servers that write them in any. The values keep their letters.
  ServerJson WithLowerCaseKeys() const;

  // A number that does not fit counts as missing. `Integer` also takes 900.0 and "900", as tables write them.
  int Integer(int otherwise = 0) const;
  int64_t Long(int64_t otherwise = 0) const;
  double Number(double otherwise = 0) const;
  bool Flag(bool otherwise = false) const;
  std::string Text() const;
  // The value itself, as it came but without blanks; "{}" if it is missing.
  std::string ToJson() const;

 private:
  ServerJson(std::shared_ptr<const void> whole, const void* json) : _whole(std::move(whole)), _json(json) {}
  std::shared_ptr<const void> _whole;  // keeps the whole document alive while a part of it is used
  const void* _json;                   // null if the value is missing
};
}  // namespace game
