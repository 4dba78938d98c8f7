#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Clock.h"
#include "foundation/Namespace.h"

namespace game {
// Moments as Unix time and as calendar days, and how long something lasts as a short text. Whoever asks what the time
// is asks the TimeService, which knows the server's clock; here only the device's is known.
class TimeUtils {
 public:
  using Utc = Clock::Utc;

  static int64_t CurrentUtcTimeInMilliseconds();
  static int64_t CurrentUtcTimeInSeconds();
  // Cut towards zero; the others round, halves to the even number.
  static int64_t TotalSecondsSinceEpoch(Utc time);
  static int64_t ToUnixTimeInSeconds(Utc time);
  static int64_t ToUnixTimeInMilliseconds(Utc time);
  // Fails where 32 bits do not hold it.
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
