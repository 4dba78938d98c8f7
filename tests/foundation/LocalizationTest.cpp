/*
 * Checks how numbers, badges, durations and dates are put into words, with texts taken from the
 * content sources. The current language is state shared through Texts, so in the number test each
 * expectation depends on the last Speak before it. The time cases sit on the borders between
 * units, where a rounding or carrying mistake would show.
 */
#include <gtest/gtest.h>

#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "tests/support/World.h"

namespace game {
namespace {
class Localization : public testing::Test {
 protected:
  void Speak(Language language) { Texts::Instance().SetCurrent(language); }
  World world{{}, {.Content = {CONTENT_SOURCES}}};
};

TEST_F(Localization, OfNumbers) {
  // 12 and 111 take "th" although they end in 2 and 1.
  for (const auto& [number, text] : {std::pair(0, "0th"), {1, "1st"}, {12, "12th"}, {22, "22nd"}, {111, "111th"}})
    EXPECT_EQ(FastLocalize::GetOrdinalNumber(number), text);
  EXPECT_EQ(LocalizationUtils::GetLocalizedAmountText(3), "x3");
  EXPECT_EQ(BadgeUtils::GetBadgeText(BadgeLabel::More, 20), "20% More!");
  EXPECT_EQ(BadgeUtils::GetBadgeText(BadgeLabel::Value, 2), "2x Value!");
  // A label number without a wording gives an empty text and does not fail.
  EXPECT_EQ(BadgeUtils::GetBadgeText(BadgeLabel(5), 2), "");
  Speak(Language::German);
  EXPECT_EQ(LocalizationUtils::GetResizedLocalizedAmountText(3), "3<size=80%>x</size>");
  EXPECT_EQ(LocalizationUtils::ToGroupedString(-1300000), "-1.300.000");
  Speak(Language::French);
  // In French 1 alone takes "er"; 21 does not follow it.
  EXPECT_EQ(FastLocalize::GetOrdinalNumber(1) + FastLocalize::GetOrdinalNumber(21), "1er21e");
  // The separator is a no-break space, which keeps the number on one line.
  EXPECT_EQ(LocalizationUtils::ToGroupedString(10000), "10\u00a0000");
  Speak(Language::Turkish);
  EXPECT_EQ(BadgeUtils::GetBadgeText(BadgeLabel::OffDiscount, 20), "%20 İndirim!");
  // Turkish is still the current language here, so this shows that the default ignores it and
  // returns the text with its place unfilled.
  EXPECT_EQ(FastLocalize::GetDefault("off_discount"), "{0} Off!");

  EXPECT_EQ(LocalizationUtils::GetLanguageIndex("ko"), 8);
  // The code is matched by exact case, and -1 means unknown.
  EXPECT_EQ(LocalizationUtils::GetLanguageIndex("KO"), -1);
  // The unit is chosen before rounding to one decimal: 999950 is still below a million, so it
  // becomes 1000.0K. The last number is the smallest int, whose positive counterpart does not fit
  // into an int.
  const std::pair<int, const char*> numbers[] = {
      {999, "999"},        {1000, "1.0K"}, {-1500, "-1.5K"},         {1250000, "1.3M"},
      {999950, "1000.0K"}, {-50, "-50"},   {-2147483648, "-2147.5M"}};
  for (const auto& [number, text] : numbers) EXPECT_EQ(LocalizationUtils::ToCompactString(number), text);
}

TEST_F(Localization, FillsThePlacesOfAText) {
  // Places are filled in one pass, so the "{1}" that comes in for {0} is not filled again. A place
  // without a value and a lone brace stay as they are.
  EXPECT_EQ(FillPlaces("{1} greets {0} and {1} {2} {", {"{1}", "Ada"}), "Ada greets {1} and Ada {2} {")
      << "a name may look like a place";
}

TEST_F(Localization, OfDurations) {
  // At most two neighbouring units are shown, and a zero part is dropped: 3601 is "1h", because
  // seconds do not go with hours. For -90 the remainder of -30 seconds is what shows.
  const std::pair<int64_t, const char*> longest[] = {{0, "0s"},     {59, "59s"},   {60, "1m"},       {61, "1m 1s"},
                                                     {3600, "1h"},  {3601, "1h"},  {3660, "1h 1m"},  {86399, "23h 59m"},
                                                     {86400, "1d"}, {86460, "1d"}, {90000, "1d 1h"}, {-90, "-30s"}};
  for (const auto& [seconds, text] : longest) EXPECT_EQ(TimeUtils::ToShortTimeFormat(seconds), text) << seconds;
  // Whole hours, zero included, show hours alone. Leftover seconds bring in the minutes even when
  // these are 0, so 3630 is "1h 0m".
  const std::pair<int, const char*> unlimited[] = {{0, "0h"}, {59, "0m"}, {1800, "30m"}, {3630, "1h 0m"}, {7200, "2h"}};
  for (const auto& [seconds, text] : unlimited) EXPECT_EQ(TimeUtils::GetUnlimitedTimeFormatText(seconds), text);
  EXPECT_EQ(TimeUtils::ToShortTimeFormatMinutes(3700), "61m 40s");
  // Minutes do not carry into hours here: 3725 is 62 * 60 + 5.
  EXPECT_EQ(TimeUtils::ToMinutes(3725), "62:05");
  EXPECT_EQ(TimeUtils::ToHours(360005), "100:00:05");
}

TEST_F(Localization, OfDates) {
  using namespace std::chrono;
  // 1.6 seconds are cut to 1 by one method and rounded to 2 by the other. 2.5 gives 2, as rounding
  // half to even does.
  const TimeUtils::Utc half(2500ms), more(1600ms);
  EXPECT_EQ(TimeUtils::TotalSecondsSinceEpoch(more), 1);
  EXPECT_EQ(TimeUtils::ToUnixTimeInSeconds(more), 2);
  EXPECT_EQ(TimeUtils::ToUnixTimeInSeconds(half), 2);
  // A 32-bit count of seconds ends in January 2038, so a later date must throw and not wrap round.
  EXPECT_THROW(TimeUtils::ToUnixTimeInSecondsAsInteger(sys_days(2040y / 1 / 1)), std::logic_error);
  // 2028 is a leap year, so the day after 28 February is the 29th and not 1 March.
  const auto evening = sys_days(2028y / 2 / 28) + 20h;
  EXPECT_EQ(TimeUtils::GetNextDayStartTime(evening), sys_days(2028y / 2 / 29));
  EXPECT_EQ(TimeUtils::GetNextMonthStartTime(sys_days(2028y / 12 / 31) + 1s), sys_days(2029y / 1 / 1));
}
}  // namespace
}  // namespace game
