/*
 * Converts between time points and Unix counts, finds the starts of days and months in UTC, and
 * writes durations for the screen. The current time comes from Clock, so all callers share one
 * source. Clock-like forms use fixed digits and colons, while the short forms join amounts with
 * translated unit names. The duration methods take whole seconds.
 */
#include "foundation/texts/TimeUtils.h"

#include <limits>

#include "foundation/texts/FastLocalize.h"

namespace game {
using namespace std::chrono;

namespace {
std::string Pair(int64_t amount, std::string_view unit) {
  return fmt::to_string(amount) + FastLocalize::Get(unit);
}
std::string Days(int64_t amount) {
  return Pair(amount, "days_short");
}
std::string Hours(int64_t amount) {
  return Pair(amount, "hours_short");
}
std::string Minutes(int64_t amount) {
  return Pair(amount, "minutes_short");
}
std::string Seconds(int64_t amount) {
  return Pair(amount, "seconds_short");
}
}  // namespace

int64_t TimeUtils::CurrentUtcTimeInMilliseconds() {
  return ToUnixTimeInMilliseconds(Clock::Instance().UtcNow());
}
int64_t TimeUtils::CurrentUtcTimeInSeconds() {
  return ToUnixTimeInSeconds(Clock::Instance().UtcNow());
}
// Cuts the fraction off, while ToUnixTimeInSeconds rounds to the nearest second: 1.7 seconds give
// 1 here and 2 there.
int64_t TimeUtils::TotalSecondsSinceEpoch(Utc time) {
  return duration_cast<seconds>(time.time_since_epoch()).count();
}
int64_t TimeUtils::ToUnixTimeInSeconds(Utc time) {
  return round<seconds>(time.time_since_epoch()).count();
}
int64_t TimeUtils::ToUnixTimeInMilliseconds(Utc time) {
  return round<milliseconds>(time.time_since_epoch()).count();
}
int TimeUtils::ToUnixTimeInSecondsAsInteger(Utc time) {
  const int64_t all = ToUnixTimeInSeconds(time);
  // The comparison fails if the cast has changed the value, so a time that is too late is noticed
  // instead of wrapping round.
  Assert(all == int(all), "a time beyond 32 bits");
  return int(all);
}
TimeUtils::Utc TimeUtils::FromUnixTimeInSeconds(int64_t count) {
  return Utc(seconds(count));
}
TimeUtils::Utc TimeUtils::FromUnixTimeMilliseconds(int64_t count) {
  return Utc(milliseconds(count));
}

TimeUtils::Utc TimeUtils::GetMidnightTime(Utc time) {
  // floor goes back to the start of the day for times before 1970 as well, where a cast would go
  // forward.
  return floor<days>(time);
}
TimeUtils::Utc TimeUtils::GetNextDayStartTime(Utc time) {
  return floor<days>(time) + days(1);
}
TimeUtils::Utc TimeUtils::GetNextMonthStartTime(Utc time) {
  const year_month_day day = floor<days>(time);
  // The day is left out before the month is added, so 31 January leads to 1 February. Adding to
  // year and month together carries December into the next year.
  return sys_days((day.year() / day.month() + months(1)) / 1);
}

// Minutes do not wrap at the hour: 3661 seconds give "61:01".
std::string TimeUtils::ToMinutes(int64_t seconds) {
  return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}
// Hours do not wrap at the day: 90000 seconds give "25:00:00".
std::string TimeUtils::ToHours(int64_t seconds) {
  return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}
std::string TimeUtils::ToHoursForLifePanel(int64_t seconds) {
  return fmt::format("{:02}<size=4.5>:</size>{:02}<size=4.5>:</size>{:02}", seconds / 3600, seconds % 3600 / 60,
                     seconds % 60);
}

// At most two units; a smaller one that is zero is left out.
std::string TimeUtils::ToShortTimeFormat(int64_t seconds) {
  // Both are remainders within the next larger unit, so days must be handled before hours are
  // tested.
  const int64_t hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
  // 93600 seconds are one day and two hours. With 86700 the hours are zero, and the day stands
  // alone without its five minutes.
  if (seconds >= 86400) return Days(seconds / 86400) + (hours > 0 ? " " + Hours(hours) : "");
  if (hours >= 1) return Hours(hours) + (minutes > 0 ? " " + Minutes(minutes) : "");
  return minutes < 1 ? Seconds(seconds % 60) : ToShortTimeFormatMinutes(seconds);
}
// Has no hours, so 3661 seconds become 61 minutes and one second. ToShortTimeFormat calls it just
// for times below an hour.
std::string TimeUtils::ToShortTimeFormatMinutes(int64_t seconds) {
  if (seconds < 60) return Seconds(seconds % 60);
  return Minutes(seconds / 60) + (seconds % 60 > 0 ? " " + Seconds(seconds % 60) : "");
}
std::string TimeUtils::ToShortTimeFormatSeconds(int64_t seconds) {
  return Seconds(seconds);
}
std::string TimeUtils::GetUnlimitedTimeFormatText(int seconds) {
  // Whole hours come first, so that 7200 shows no zero minutes. 5400 gives one hour and 30
  // minutes; odd seconds are dropped.
  if (seconds % 3600 == 0) return Hours(seconds / 3600);
  if (seconds < 3600) return Minutes(seconds / 60);
  return Hours(seconds / 3600) + " " + Minutes(seconds % 3600 / 60);
}
}  // namespace game
