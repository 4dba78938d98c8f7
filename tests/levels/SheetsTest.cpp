#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "levels/data/CsvParserUtil.h"
#include "levels/data/ItemTypeParserUtil.h"
#include "tests/support/World.h"

namespace game {
using testing::ElementsAre;
using testing::ElementsAreArray;

struct LineCase {
  const char* Line;
  std::vector<std::string> Cells;
  int Errors = 0;
};
class CsvLine : public testing::TestWithParam<LineCase> {};

TEST_P(CsvLine, FallsIntoItsCells) {
  World world;
  for (int i = 0; i < GetParam().Errors; ++i) world.ExpectError("Unknown quote position");
  EXPECT_THAT(CsvParserUtil::Parse(GetParam().Line).Cells(), ElementsAreArray(GetParam().Cells));
}

INSTANTIATE_TEST_SUITE_P(, CsvLine,
                         testing::Values(LineCase{"a,b,c,d", {"a", "b", "c", "d"}},
                                         LineCase{R"(a,"b",c,d)", {"a", "b", "c", "d"}},
                                         LineCase{R"(a,"""b""",c,d)", {"a", R"("b")", "c", "d"}},
                                         LineCase{R"(a,"b,",c,d)", {"a", "b,", "c", "d"}},
                                         LineCase{R"(regular_value,",,,""",","""",","""""""","""")",
                                                  {"regular_value", R"(,,,")", R"(,"",)", R"(""")", R"(")"}},
                                         LineCase{"a,,b", {"a", "", "b"}}, LineCase{"a,b,", {"a", "b"}},
                                         LineCase{R"("a",b)", {"a", "b"}, 2}, LineCase{"", {}}));

TEST(ItemTypeSheet, IsReadWithoutItsBrokenRows) {
  World world;
  world.ExpectError("this row has no number: five,pear");
  world.ExpectError("Duplicate key or value! Key: 7, Value: apple");
  const auto table = ItemTypeParserUtil::ParseCsvToDictionary(
      "5,apple,fruitpack,food,red,,oval,small\n\nfive,pear,fruitpack\n7,apple,fruitpack\n"
      "6,drum,toypack,toy,blue,white,round,large\r\n");

  ASSERT_EQ(table.Count(), 2);
  EXPECT_EQ(table.GetByValue("apple"), 5);
  EXPECT_THAT(table.TryGetByKey(5)->Tags, ElementsAre("fruitpack", "food", "red", "oval", "small"));
  EXPECT_EQ(table.TryGetByKey(6)->Tags.back(), "large") << "a carriage return must not become part of the size";
  EXPECT_EQ(table.TryGetByKey(7), nullptr);
  EXPECT_THAT(*ItemTypeParserUtil::ExpandTagsToColumns(table.TryGetByKey(5)->Tags),
              ElementsAre("fruitpack", "food", "red", "", "oval", "small"));
  EXPECT_EQ(ItemTypeParserUtil::ConvertToCsv(table),
            "5,apple,fruitpack,food,red,oval,small\n6,drum,toypack,toy,blue,white,round,large\n");
}

TEST(ItemTypeSheet, IsCheckedWhereItIsEdited) {
  World world;
  std::vector<std::string> messages;
  const std::string header = "id,comment,name,category1,category2,color1,color2,shape,size\r\n";
  const auto table = ItemTypeParserUtil::ParseConfigCsvToDictionary(
      header + "5,,apple,fruitpack,food,red,,oval,small\r\n6,,drum,toypack,toy,,,round,large", messages);
  ASSERT_TRUE(table);
  EXPECT_EQ(table->GetByValue("drum"), 6);
  EXPECT_THAT(messages, ElementsAre("Required tag 'color1' does not exist for item: drum, index: 5"));

  world.ExpectError("Can't parse local csv");
  EXPECT_FALSE(ItemTypeParserUtil::ParseConfigCsvToDictionary(header + "x,,apple", messages));
}
}  // namespace game
