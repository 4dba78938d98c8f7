#pragma once
#include <optional>
#include <string>
#include <vector>

namespace game {
// A feature that the server sets up in several ways at once, each for some segments of players and variants of tests:
//   {"segments": [["payers"], []], "variants": [["12"], []], "variant_data": [{...}, {...}]}
class SegmentVariantRelatedDataResolver {
 public:
  // The data of the first row that fits the player, with "segment_name" and "ab_variant_id" telling why. A row that
  // asks for nothing fits everybody, and so does an empty name. No value if no row fits. Throws if the document is no
  // JSON.
  static std::optional<std::string> Resolve(const std::string& document, const std::vector<std::string>& segments,
                                            const std::vector<std::string>& variants);
};
}  // namespace game
