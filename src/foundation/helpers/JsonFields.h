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
  // What has no key in the text stays as it is. False where the text is no JSON object or a value is of another kind;
  // the record is then half read, and of no use.
  [[nodiscard]] static bool Read(std::string_view json, const std::vector<JsonField>& fields);
};
}  // namespace game
