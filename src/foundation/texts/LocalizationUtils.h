#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// Fills the places {0}, {1} and so on of a text from the tables. A place without a value stays as it is.
std::string FillPlaces(std::string_view text, const std::vector<std::string>& values);

// Numbers, amounts and percentages as the current language writes them.
class LocalizationUtils {
 public:
  static constexpr std::string_view EnglishLanguageKey = "en";
  // The place of a code such as "ko" among the languages, or -1.
  static int GetLanguageIndex(std::string_view languageCode);
  // "x3", in German "3x".
  static std::string GetLocalizedAmountText(int amount);
  // The same with a smaller x.
  static std::string GetResizedLocalizedAmountText(int amount);
  // "20%", in Turkish "%20".
  static std::string GetLocalizedPercentageText(int percentage);
  // 999, 1.0K, 1.3M.
  static std::string ToCompactString(int number);
  // "1,300,000", in German "1.300.000".
  static std::string ToGroupedString(int number);
};

// The words on an offer's badge. Offers carry these numbers.
enum class BadgeLabel { More, Value, OffDiscount };
class BadgeUtils {
 public:
  // Empty for any other label.
  static std::string GetBadgeText(BadgeLabel label, int amount);
};
}  // namespace game
