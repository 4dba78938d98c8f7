#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Clock.h"
#include "foundation/Namespace.h"

namespace game {
// Converts between points in time, Unix time and calendar days, and writes durations as short texts. Ask TimeService
// for the present time, because it knows the clock of the server; this class knows only the clock of the device.
class TimeUtils {
 public:
  using Utc = Clock::Utc;

  static int64_t CurrentUtcTimeInMilliseconds();
  static int64_t CurrentUtcTimeInSeconds();
  // This one cuts towards zero. The others round, and halves go to the even number.
  static int64_t TotalSecondsSinceEpoch(Utc time);
  static int64_t ToUnixTimeInSeconds(Utc time);
  static int64_t ToUnixTimeInMilliseconds(Utc time);
  // Throws when the result does not fit into 32 bits.
  static int ToUnixTimeInSecondsAsInteger(Utc time);
  static Utc FromUnixTimeInSeconds(int64_t seconds);
  static Utc FromUnixTimeMilliseconds(int64_t milliseconds);

  static Utc GetMidnightTime(Utc time);
  static Utc GetNextDayStartTime(Utc time);
  static Utc GetNextMonthStartTime(Utc time);

  // All take seconds.
  static std::string ToMinutes(int64_t seconds);                 // 62:05
  static std::string ToHours(int64_t seconds);                   // 01:02:05
  static std::string ToHoursForLifePanel(int64_t seconds);       // the same with small colons
  static std::string ToShortTimeFormat(int64_t seconds);         // 1d 1h, 23h 59m, 1m 1s
  static std::string ToShortTimeFormatMinutes(int64_t seconds);  // 61m 40s
  static std::string ToShortTimeFormatSeconds(int64_t seconds);  // 3700s
  static std::string GetUnlimitedTimeFormatText(int seconds);    // 2h, 1h 30m, 15m
};
}  // namespace game
