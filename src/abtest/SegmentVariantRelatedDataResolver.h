#pragma once
#include <optional>
#include <string>
#include <vector>

namespace game {
// A feature that the server sets up in several ways at once, each for some segments of players and variants of tests:
//   {"segments": [["payers"], []], "variants": [["12"], []], "variant_data": [{...}, {...}]}
class SegmentVariantRelatedDataResolver {
 public:
  // The first row that fits the player, with "segment_name" and "ab_variant_id" telling why. A row that asks for
  // nothing fits everybody, and so does an empty name. None where no row fits; an error where the text is no such
  // document.
  static std::optional<std::string> Resolve(const std::string& document, const std::vector<std::string>& segments,
                                            const std::vector<std::string>& variants);
};
}  // namespace game
