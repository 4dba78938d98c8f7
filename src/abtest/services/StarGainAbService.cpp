/*
 * Replaces the star ratios of all four difficulties with those in the test's text.
 */
#include "abtest/services/StarGainAbService.h"

#include "abtest/services/AbData.h"

namespace game {
void StarGainAbService::Initialize(const std::string& data) {
  if (IsOneOf(data, {"", "control", "not-available"})) return;
  // The position of a key is the difficulty by which GetStarRatios looks up.
  static constexpr std::array keys = {"star-ratio-default", "star-ratio-hard", "star-ratio-superhard",
                                      "star-ratio-ultrahard"};
  const ServerJson json = ParseAbData(data);
  for (size_t difficulty = 0; difficulty < keys.size(); ++difficulty) {
    const auto ratios = ReadNumbers<float>(json[keys[difficulty]]);
    // Numbers after the third are ignored; with fewer than three, at() throws.
    _ratios[difficulty] = {ratios.at(0), ratios.at(1), ratios.at(2)};
  }
}
}  // namespace game
