/*
 * Pins down the text forms of values, and checks that what is written can be read back. TextOf
 * writes a plain form for stored texts, ToJsonString a spaced JSON form for log lines, and
 * JsonUtils compact JSON lists. The reading functions are tried with sound texts and with broken
 * ones, which they refuse with a fallback value, an empty optional or an exception.
 */
#include <gmock/gmock.h>

#include <map>

#include "foundation/helpers/JsonUtils.h"
#include "foundation/scopes/ServiceScopeType.h"
#include "foundation/texts/TextForm.h"

namespace game {
namespace {
using testing::ElementsAre;
using Numbers = std::vector<int>;

// Stored texts and reports depend on these forms.
TEST(TextForm, OfValuesAndCollections) {
  EXPECT_EQ(TextOf(Numbers{1, -2, 3}), "[1, -2, 3]");
  EXPECT_EQ(TextOf(Numbers{}), "[]");
  EXPECT_EQ(TextOf(std::vector<std::string>{"a", "", "c"}), "[a, , c]");
  // A value of the enum without a name is written as its number.
  EXPECT_EQ(TextOf(std::vector{ServiceScopeType::ApplicationScope, ServiceScopeType(12)}), "[ApplicationScope, 12]");
  EXPECT_EQ(TextOf(true) + TextOf(false), "TrueFalse");
  EXPECT_EQ(TextOf(std::map<int, std::optional<std::string>>{{1, "one"}, {2, {}}}), "{1: one, 2: }");

  // 1e15 takes the exponent form, yet 1234567890123456 is written out, as all of its sixteen
  // digits matter. Among small numbers 0.0001 is the last plain one here, and exponents have at
  // least two digits.
  const std::pair<double, const char*> numbers[] = {{0, "0"},
                                                    {-0.5, "-0.5"},
                                                    {0.1, "0.1"},
                                                    {100000, "100000"},
                                                    {1e14, "100000000000000"},
                                                    {1e15, "1E+15"},
                                                    {1e-4, "0.0001"},
                                                    {1e-5, "1E-05"},
                                                    {1234567890123456, "1234567890123456"},
                                                    {1.5e300, "1.5E+300"}};
  for (const auto& [number, text] : numbers) EXPECT_EQ(TextOf(number), text);
  // A float is written with its own shortest digits. Widened to a double first, it would show as
  // 0.10000000149.
  EXPECT_EQ(TextOf(0.1f), "0.1");
  EXPECT_EQ(TextOf(1e7f), "1E+07");
  EXPECT_EQ(TextOf(16777216.f), "16777216");
}

TEST(TextForm, OfSetsCanBeReadBack) {
  // The set is sorted, so its text is "[-3, 1, 20]".
  const std::set<int> set{1, 20, -3};
  EXPECT_EQ(ToHashSet(TextOf(set)), set);
  EXPECT_THAT(ToHashSet("[]"), ElementsAre());
  // The separator is a comma with a space; without the space the text is refused.
  EXPECT_THROW(ToHashSet("[1,2]"), std::runtime_error);
  EXPECT_EQ(ParseSafe(" +12 ", 0), 12);
  // Rest after the number, a fraction, two signs or a value too large for an int lead to the
  // fallback 7, never to a part of the number.
  for (const char* text : {"", "12a", "1.5", "99999999999", "+-1"}) EXPECT_EQ(ParseSafe(text, 7), 7) << text;
  EXPECT_EQ(ParseBool(" TRue\n"), true);
  EXPECT_EQ(ParseBool("False"), false);
  // The empty optional keeps an unreadable text apart from a readable "false".
  for (const char* text : {"", "1", "true false"}) EXPECT_FALSE(ParseBool(text).has_value()) << text;
}

TEST(TextForm, OfFractionsCanBeReadBack) {
  // 1e-320 is below the normal range of a double but can still be held, so it counts. 1e400 is too
  // large and -0.1e-400 too small, and they give nothing rather than infinity or zero. Hexadecimal
  // numbers and decimal commas are refused.
  const std::pair<const char*, std::optional<double>> fractions[] = {{" +1.5\n", 1.5},
                                                                     {"-.5", -0.5},
                                                                     {"5.", 5},
                                                                     {"0e9", 0},
                                                                     {"1E-320", 1e-320},
                                                                     {"-Infinity", -INFINITY},
                                                                     {"1e400", {}},
                                                                     {"-0.1e-400", {}},
                                                                     {"1,5", {}},
                                                                     {"0x10", {}},
                                                                     {"", {}}};
  for (const auto& [text, number] : fractions) EXPECT_EQ(ParseNumber<double>(text), number) << text;
}

TEST(JsonText, OfValuesForLogLines) {
  const std::map<int, std::vector<std::optional<std::string>>> map{{1, {"x", {}, "\"q\""}}, {2, {}}};
  // Unlike TextOf, this form quotes its strings, turns number keys into strings and writes null
  // for an empty optional.
  EXPECT_EQ(ToJsonString(map), R"({"1": ["x", null, "\"q\""], "2": []})");
  EXPECT_EQ(ToJsonString(std::vector{true, false}), "[true, false]");
}

TEST(JsonLists, AreCompactAndReadBack) {
  EXPECT_EQ(JsonUtils::ConvertToJson(std::vector<std::string>{"a", "\"b\""}), R"(["a","\"b\""])");
  EXPECT_EQ(JsonUtils::ConvertToJson(std::vector<int64_t>{5, 12}), "[5,12]");
  // 9007199254740993 is 2^53 + 1, which a double can't hold, so the test fails if numbers pass
  // through one. A number in quotes is read as well.
  EXPECT_THAT(*JsonUtils::ParseJsonNumbers("[5, 9007199254740993, \"7\"]"), ElementsAre(5, 9007199254740993, 7));
  // In a list of strings, null becomes an empty string and a number becomes its digits.
  EXPECT_THAT(*JsonUtils::ParseJson("[\"a\", null, 3]"), ElementsAre("a", "", "3"));
  EXPECT_THAT(*JsonUtils::ParseJson(""), ElementsAre());
  for (const char* text : {"{}", "[", "3", "[\"a\""}) EXPECT_FALSE(JsonUtils::ParseJson(text)) << text;
  EXPECT_FALSE(JsonUtils::ParseJsonNumbers("[\"x\"]"));
}
}  // namespace
}  // namespace game
