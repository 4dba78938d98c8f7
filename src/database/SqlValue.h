#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

namespace game {
// What a column or a statement's parameter holds. The first alternative is NULL.
using SqlValue = std::variant<std::monostate, int64_t, double, std::string>;
using SqlValues = std::vector<SqlValue>;

// 0 if the value is no number.
int64_t SqlInteger(const SqlValue& value);
double SqlNumber(const SqlValue& value);
// Numbers in decimal, NULL as the empty text.
std::string SqlText(const SqlValue& value);
inline bool IsNull(const SqlValue& value) {
  return value.index() == 0;
}
}  // namespace game
