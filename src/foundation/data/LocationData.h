#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Where the player is, as the server last said.
struct LocationData {
  std::string IsoCode;     // of the country
  std::string IsoSubCode;  // of a region in it; may be empty

  std::string IsoCodeWithSubCode() const { return IsoCode + IsoSubCode; }
  // Nothing for an empty text, and, with an error in the log, for a broken one.
  static std::optional<LocationData> ParseLocationData(std::string_view json);
  static std::string ConvertToJson(const std::optional<LocationData>& location);
};
}  // namespace game
