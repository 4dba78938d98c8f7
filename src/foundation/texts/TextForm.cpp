/*
 * Turns numbers into their stored form and reads numbers, truth values and sets back from text.
 * Writing takes the shortest digits that restore the value and then chooses between plain and
 * exponent form. The parsers return nothing for a malformed text, while ToHashSet throws; it
 * relies on ParseInt for each element.
 */
#include "foundation/texts/TextForm.h"

#include <fast_float/fast_float.h>

#include <cmath>
#include <optional>
#include <stdexcept>

#include <nlohmann/json.hpp>

#include "foundation/texts/TextParts.h"

namespace game {
namespace {
// `digits` is how many a number may have before its point without an exponent.
template <class T>
std::string Shortest(T value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  char buffer[64];
  // Without a precision, to_chars writes the fewest digits that read back as the same value. The
  // scientific form is used first because it shows the exponent.
  const auto written = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific);
  const std::string_view text(buffer, written.ptr);
  const size_t e = text.find('e');
  const int exponent = std::stoi(std::string(text.substr(e + 1)));
  const int given = int(std::ranges::count_if(text.substr(0, e), [](char c) { return c >= '0' && c <= '9'; }));
  // A number with more digits than the limit stays plain as long as they reach its point: the
  // float 16777216 has 8 digits and exponent 7. 10000000 has one digit, so 7 is not below 7 and it
  // becomes "1E+07". On the small side 0.0001 is plain and 0.00001 becomes "1E-05".
  if (exponent < std::max(digits, given) && exponent > -5) {
    // Writes over the buffer that `text` looks into, so `text` must not be used after this.
    const auto plain = std::to_chars(buffer, std::end(buffer), value, std::chars_format::fixed);
    return {buffer, plain.ptr};
  }
  return fmt::format("{}E{}{:02}", text.substr(0, e), exponent < 0 ? '-' : '+', std::abs(exponent));
}
}  // namespace

std::string TextOf(float value) {
  return Shortest(value, 7);
}
std::string TextOf(double value) {
  return Shortest(value, 15);
}

std::string textforms::InQuotes(std::string_view text) {
  // Bytes that are not valid UTF-8 are replaced, where the default handler would throw. Other
  // characters beyond ASCII stay unescaped.
  return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  text = WithoutBlanks(text);
  // from_chars takes no plus sign. "+-5" keeps its plus and so fails, instead of being read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T number = 0;
  const char *const first = text.data(), *const last = first + text.size();
  const auto [end, error] = [&] {
    if constexpr (std::integral<T>)
      return std::from_chars(first, last, number);
    else
      return fast_float::from_chars(first, last, number);
  }();
  if (error != std::errc() || end != last) return {};
  // A fraction out of range comes as zero or infinity, without an error.
  const bool hasValue = text.substr(0, text.find_first_of("eE")).find_first_of("123456789") != text.npos;
  // "1e-999" has a digit other than zero before its exponent, so a result of 0 means that the
  // value was lost. "0e5" is a true zero and passes.
  if (hasValue && (number == 0 || std::isinf(number))) return {};
  return number;
}
// The template is defined in this file, so other files can use just the types listed here.
template std::optional<int> ParseNumber<int>(std::string_view);
template std::optional<int64_t> ParseNumber<int64_t>(std::string_view);
template std::optional<double> ParseNumber<double>(std::string_view);

int ParseSafe(std::string_view text, int otherwise) {
  return ParseInt(text).value_or(otherwise);
}

std::optional<bool> ParseBool(std::string_view text) {
  const std::string word = ToLowerCase(WithoutBlanks(text));
  if (word == "true") return true;
  if (word == "false") return false;
  return {};
}

std::set<int> ToHashSet(std::string_view text) {
  std::set<int> numbers;
  // "[]" is the empty set. Shorter texts count as empty too.
  if (text.size() < 3) return numbers;
  text = text.substr(1, text.size() - 2);
  // The end itself is still a valid start, so "[1, ]" leads to an empty last element and throws.
  // After the last real element `from` lies beyond the end.
  for (size_t from = 0; from <= text.size();) {
    const size_t comma = std::min(text.find(", ", from), text.size());
    const auto number = ParseInt(text.substr(from, comma - from));
    if (!number) throw std::runtime_error("not a set of whole numbers: " + std::string(text));
    numbers.insert(*number);
    from = comma + 2;
  }
  return numbers;
}
}  // namespace game
