#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
// What must hold for a player to take part in a test.
struct AbTestCondition {
  std::string Id, Name, Value;
  bool operator==(const AbTestCondition&) const = default;
};
struct AbTestConditionHolder {
  std::vector<AbTestCondition> AbTestConditions;

  bool operator==(const AbTestConditionHolder&) const = default;
  std::string ToJson() const;
  // Without conditions, and with an error in the log, if the text cannot be read.
  static AbTestConditionHolder FromJson(std::string_view text);
};
}  // namespace game
