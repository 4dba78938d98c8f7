#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace game {
// Points in time as the publisher's records write them: "2026-03-01T08:30:00.250+00:00". In milliseconds since 1970.
std::string ToIsoTime(int64_t milliseconds);
std::optional<int64_t> ParseIsoTime(const std::string& text);
}  // namespace game
