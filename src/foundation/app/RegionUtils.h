#pragma once
#include <string_view>

namespace game {
// What the law asks for, by the two letters of a country as the phone reports them.
class RegionUtils {
 public:
  // Whether ads need the consent of the player in this region.
  static bool IsGdprApplicableForAds(std::string_view region);
  static bool IsAgeVerificationMandatory(std::string_view region);
  // Whether videos need the consent of the player: in the United States, and wherever the server has said so.
  static bool IsVppaMandatory(std::string_view region);
};
}  // namespace game
