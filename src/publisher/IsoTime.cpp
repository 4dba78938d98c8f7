#include "publisher/IsoTime.h"

#include <fmt/chrono.h>

#include <ctime>

namespace game {
std::string ToIsoTime(int64_t milliseconds) {
  return fmt::format("{:%FT%T}.{:03}+00:00", fmt::gmtime(std::time_t(milliseconds / 1000)), milliseconds % 1000);
}

std::optional<int64_t> ParseIsoTime(const std::string& text) {
  std::tm time{};
  const char* rest = ::strptime(text.c_str(), "%Y-%m-%dT%H:%M:%S", &time);
  if (!rest) return {};
  int64_t milliseconds = int64_t(::timegm(&time)) * 1000;
  if (*rest == '.')
    for (int unit = 100; *++rest >= '0' && *rest <= '9'; unit /= 10) milliseconds += unit * (*rest - '0');
  if (*rest != '+' && *rest != '-') return milliseconds;
  int hours = 0, minutes = 0;
  if (std::sscanf(rest + 1, "%2d:%2d", &hours, &minutes) != 2) return {};
  const int64_t offset = (hours * 60 + minutes) * 60'000;
  return *rest == '+' ? milliseconds - offset : milliseconds + offset;
}
}  // namespace game
