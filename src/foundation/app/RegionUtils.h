#pragma once
#include <string_view>

namespace game {
// What the law asks for, by the two letters of a country as the phone reports them.
class RegionUtils {
 public:
  // Ads ask for consent there.
  static bool IsGdprApplicableForAds(std::string_view region);
  static bool IsAgeVerificationMandatory(std::string_view region);
  // Videos ask for consent: in the United States, and wherever the server said so.
  static bool IsVppaMandatory(std::string_view region);
};
}  // namespace game
