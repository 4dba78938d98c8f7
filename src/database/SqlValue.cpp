/*
 * Converts a value to an integer, a double or a text, whichever type SQLite has returned for it.
 */
#include "database/SqlValue.h"

#include "foundation/texts/TextForm.h"

namespace game {
namespace {
template <class T>
T Number(const SqlValue& value) {
  if (const auto* integer = std::get_if<int64_t>(&value)) return T(*integer);
  // Casting a double beyond the range of int64_t, which ends near 9.22e18, is undefined. 1e19,
  // infinity and NaN all fail this comparison and give 0.
  if (const auto* real = std::get_if<double>(&value)) return std::abs(*real) < 9e18 ? T(*real) : T(0);
  if (const auto* text = std::get_if<std::string>(&value)) return ParseNumber<T>(*text).value_or(0);
  return 0;
}
}  // namespace

int64_t SqlInteger(const SqlValue& value) {
  return Number<int64_t>(value);
}
double SqlNumber(const SqlValue& value) {
  return Number<double>(value);
}
std::string SqlText(const SqlValue& value) {
  if (const auto* integer = std::get_if<int64_t>(&value)) return fmt::to_string(*integer);
  if (const auto* real = std::get_if<double>(&value)) return TextOf(*real);
  const auto* text = std::get_if<std::string>(&value);
  return text ? *text : std::string();
}
}  // namespace game
