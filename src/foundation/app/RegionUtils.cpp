/*
 * Answers yes-or-no questions about a region by looking its code up in fixed lists, and for videos
 * also in a list that KeyPrefsUtils supplies.
 */
#include "foundation/app/RegionUtils.h"

#include <algorithm>

#include "foundation/app/KeyPrefsUtils.h"

namespace game {
namespace {
constexpr std::string_view GdprCountries[] = {"AT", "BE", "BG", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR",
                                              "GB", "UK", "GR", "HR", "HU", "IE", "IT", "IS", "LI", "LT", "LU",
                                              "LV", "MT", "NL", "NO", "PL", "PT", "RO", "SE", "SI", "SK", "CH"};
constexpr std::string_view MandatoryAgeVerificationCountries[] = {"KR", "GB", "UK"};

// The comparison is exact, so "de" does not match "DE", and an empty region is in neither of the
// fixed lists.
bool Has(const auto& countries, std::string_view region) {
  return std::ranges::find(countries, region) != std::end(countries);
}
}  // namespace

bool RegionUtils::IsGdprApplicableForAds(std::string_view region) {
  return Has(GdprCountries, region);
}
bool RegionUtils::IsAgeVerificationMandatory(std::string_view region) {
  return Has(MandatoryAgeVerificationCountries, region);
}
bool RegionUtils::IsVppaMandatory(std::string_view region) {
  // "US" is tested by itself, so the answer for it does not depend on the supplied list.
  return region == "US" || Has(KeyPrefsUtils::VppaCountriesIsoCodeList(), region);
}
}  // namespace game
