/*
 * Finds the first row of a document whose variant and segment both fit the player, and returns its
 * data with the two matching names added. The three lists are parallel: one index leads to the
 * names asked for and to the data.
 */
#include "abtest/SegmentVariantRelatedDataResolver.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/files/ParseJson.h"

namespace game {
using Json = nlohmann::ordered_json;
using Names = std::vector<std::string>;

// The first name in the row that the player has. Empty if the row asks for nothing; no value if he has none of its
// names.
static std::optional<std::string> Match(const Json& rows, size_t row, const Names& own) {
  // A list that is shorter than the others asks for nothing in its missing rows.
  if (row >= rows.size() || !rows[row].is_array() || rows[row].empty()) return "";
  for (const Json& name : rows[row]) {
    // Numbers are compared as text, so 12 in the document matches the variant "12".
    const std::string asked = name.is_string() ? name.get<std::string>() : name.dump();
    if (asked.empty() || std::ranges::find(own, asked) != own.end()) return asked;
  }
  return {};
}

std::optional<std::string> SegmentVariantRelatedDataResolver::Resolve(const std::string& document,
                                                                      const Names& segments, const Names& variants) {
  if (document.empty()) return {};
  const Json json = engine::ParseJson(document, true);
  for (const char* list : {"variants", "segments", "variant_data"})
    if (!json.is_object() || !json.contains(list) || !json[list].is_array()) return {};
  // The list of variants sets the number of rows; longer lists are not read past it.
  for (size_t row = 0; row < json["variants"].size(); ++row) {
    const auto variant = Match(json["variants"], row, variants), segment = Match(json["segments"], row, segments);
    if (!variant || !segment) continue;
    const Json& data = json["variant_data"];
    // A fitting row without an object as its data ends the search, and later rows are not tried.
    if (row >= data.size() || !data[row].is_object()) return {};
    Json resolved = data[row];
    resolved["segment_name"] = *segment;
    resolved["ab_variant_id"] = *variant;
    // Bytes that are not valid UTF-8 are replaced, where dump would otherwise throw.
    return resolved.dump(-1, ' ', false, Json::error_handler_t::replace);
  }
  return {};
}
}  // namespace game
