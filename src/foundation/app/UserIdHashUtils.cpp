#include "foundation/app/UserIdHashUtils.h"

#include <algorithm>

namespace game {
namespace {
// Players have noted down their codes, so nothing of this may change. I and O are missing, because they look like
// digits.
constexpr std::string_view Characters = "7KQ2XB9TFM4ZRC1WHV6NJ8PSDA3GYL5EU0";
constexpr size_t FixedLength = 7;
constexpr int Base = int(Characters.size());

void InversibleDeterministicShuffle(std::string& code) {
  std::swap(code[0], code[5]);
  std::swap(code[2], code[6]);
}

// The last digit is also put in front of the id, so that the codes of neighbouring ids do not look alike. In front of
// ten digits it must stay below 5, or the number would not fit into the code.
char LeadingDigit(const std::string& id) {
  const char last = id.back();
  return id.size() < 10 || last <= '4' ? last : char('1' + (last - '5') % 4);
}
}  // namespace

std::optional<std::string> UserIdHashUtils::TryEncode(int64_t userId) {
  const std::string id = std::to_string(userId);
  if (userId <= 0 || id.size() > 10) return {};
  std::string code;
  for (int64_t rest = std::stoll(LeadingDigit(id) + id); rest > 0; rest /= Base)
    code += Characters[size_t(rest % Base)];
  code.resize(FixedLength, Characters[0]);
  std::ranges::reverse(code);
  InversibleDeterministicShuffle(code);
  return code;
}

std::optional<int64_t> UserIdHashUtils::TryDecode(std::string_view text) {
  if (text.size() != FixedLength) return {};
  std::string code(text);
  InversibleDeterministicShuffle(code);
  int64_t number = 0;
  for (const char c : code) {
    const size_t digit = Characters.find(c);
    if (digit == Characters.npos) return {};
    number = number * Base + int64_t(digit);
  }
  // If the id ends with 0, the digit in front was a 0, too, and the number has lost it.
  const std::string digits = std::to_string(number);
  const int64_t id = digits.ends_with('0') || digits.size() < 2 ? number : std::stoll(digits.substr(1));
  return TryEncode(id) == text ? std::optional(id) : std::nullopt;
}
}  // namespace game
