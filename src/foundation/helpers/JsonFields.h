#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// One value of a record that is stored as a JSON object, and its key there.
struct JsonField {
  const char* Key;
  std::variant<bool*, int*, int64_t*, float*, std::string*, std::vector<int>*> Value;
};

// Records as JSON objects. A record lists its values:
//   std::vector<JsonField> Fields() { return {{"winStreak", &WinStreak}, {"charge", &Charge}}; }
class JsonFields {
 public:
  static std::string Write(const std::vector<JsonField>& fields);
  // Fields without a key in the text stay as they are. False if the text is no JSON object or a value has the wrong
  // type; the record may then be half filled, and must not be used.
  [[nodiscard]] static bool Read(std::string_view json, const std::vector<JsonField>& fields);
};
}  // namespace game
