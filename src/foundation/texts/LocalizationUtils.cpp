/*
 * Writes numbers, amounts and percentages in the manner of the current language, and fills such
 * values into translated texts. The methods ask Texts for the language at each call, so a result
 * that is kept does not follow a later change. Badge texts combine both steps: the percentage is
 * formatted first and then put into the place of its term.
 */
#include "foundation/texts/LocalizationUtils.h"

#include <fmt/format.h>

#include <array>
#include <charconv>
#include <cmath>

#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"

namespace game {
std::string FillPlaces(std::string_view text, const std::vector<std::string>& values) {
  // In one pass, because a value may itself contain "{0}": players choose their names.
  std::string filled(text);
  for (size_t at = 0; (at = filled.find('{', at)) != filled.npos;) {
    // If no number follows the brace, from_chars leaves this value alone, and being too large it
    // fails the test below.
    size_t value = values.size();
    const char* end = std::from_chars(&filled[at + 1], filled.data() + filled.size(), value).ptr;
    if (value < values.size() && *end == '}') {
      filled.replace(at, size_t(end + 1 - &filled[at]), values[value]);
      // Continues behind the inserted value, so braces in it are not looked at.
      at += values[value].size();
    } else {
      ++at;
    }
  }
  return filled;
}

int LocalizationUtils::GetLanguageIndex(std::string_view languageCode) {
  for (int i = 0; i < LanguageCount; ++i)
    if (NamesOf(Language(i)).Code == languageCode) return i;
  return -1;
}

std::string LocalizationUtils::GetLocalizedAmountText(int amount) {
  // The pattern is chosen while the game runs, so fmt cannot check it at compile time and needs
  // fmt::runtime.
  return fmt::format(fmt::runtime(Texts::Instance().Current() == Language::German ? "{}x" : "x{}"), amount);
}
std::string LocalizationUtils::GetResizedLocalizedAmountText(int amount) {
  const bool isGerman = Texts::Instance().Current() == Language::German;
  return fmt::format(fmt::runtime(isGerman ? "{}<size=80%>x</size>" : "<size=80%>x</size>{}"), amount);
}
std::string LocalizationUtils::GetLocalizedPercentageText(int percentage) {
  return fmt::format(fmt::runtime(Texts::Instance().Current() == Language::Turkish ? "%{}" : "{}%"), percentage);
}

std::string LocalizationUtils::ToCompactString(int number) {
  const auto shortened = [number](int unit, char sign) {
    // Counts in tenths of the unit: 1250 / 100 is 12.5, rounded to 13 and written as "1.3K".
    const int64_t tenths = std::llround(number / (unit / 10.0));  // halves go away from zero
    // The minus is written once in front, because quotient and remainder of a negative number
    // would both carry it.
    return fmt::format("{}{}.{}{}", tenths < 0 ? "-" : "", std::abs(tenths) / 10, std::abs(tenths) % 10, sign);
  };
  // Widened first, since the lowest int has no positive counterpart in 32 bits.
  const int64_t size = std::abs(int64_t(number));
  if (size >= 1'000'000) return shortened(1'000'000, 'M');
  return size < 1000 ? fmt::to_string(number) : shortened(1000, 'K');
}
std::string LocalizationUtils::ToGroupedString(int number) {
  static constexpr std::string_view noBreakSpace = "\u00a0";
  // In the order of the languages.
  static constexpr std::array<std::string_view, LanguageCount> signs = {",", ".", ".", noBreakSpace, ".",
                                                                        ".", ".", ",", ","};
  // The language is the index, so the signs must keep the order of the enum.
  const std::string_view sign = signs[size_t(Texts::Instance().Current())];
  std::string text = fmt::to_string(number);
  const int first = number < 0 ? 1 : 0;
  // Works from the right, so that earlier insertions do not move the later places. "1300000" gets
  // signs at 4 and then at 1. The minus is not a digit, so "-130" gets none in front of its 1.
  for (int place = int(text.size()) - 3; place > first; place -= 3) text.insert(size_t(place), sign);
  return text;
}

std::string BadgeUtils::GetBadgeText(BadgeLabel label, int amount) {
  switch (label) {
    case BadgeLabel::More:
      return FastLocalize::Get("more", LocalizationUtils::GetLocalizedPercentageText(amount));
    case BadgeLabel::Value:
      return FastLocalize::Get("value", amount);
    case BadgeLabel::OffDiscount:
      return FastLocalize::Get("off_discount", LocalizationUtils::GetLocalizedPercentageText(amount));
  }
  return {};
}
}  // namespace game
