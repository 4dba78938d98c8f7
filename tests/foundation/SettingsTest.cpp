/*
 * Checks that a settings section is read from the file named after its feature, and that defaults
 * stand in for a missing field or a missing file.
 */
#include <gtest/gtest.h>

#include "foundation/app/Settings.h"
#include "tests/support/World.h"

namespace game {
namespace {
struct KitchenSettings : Record {
  std::string Address = "home";
  int Ovens = 1;
  FIELDS(Record, Address, Ovens)
};

TEST(Settings, AreReadFromTheFileOfAFeature) {
  World world({{"Settings/Kitchen.json", R"({"Ovens": 3})"}, {"Settings/Cellar.json", R"({"Ovens": "none"})"}});
  EXPECT_EQ(Settings::Section<KitchenSettings>("Kitchen").Ovens, 3);
  EXPECT_EQ(Settings::Section<KitchenSettings>("Kitchen").Address, "home");
  EXPECT_EQ(Settings::Section<KitchenSettings>("Garden").Ovens, 1);
  // The text "none" is no number, so the error names the field and Ovens keeps its default of 1.
  world.ExpectError("Ovens");
  EXPECT_EQ(Settings::Section<KitchenSettings>("Cellar").Ovens, 1);
}
}  // namespace
}  // namespace game
