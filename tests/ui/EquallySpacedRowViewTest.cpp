#include "ui/EquallySpacedRowView.h"

#include <gtest/gtest.h>

#include "tests/support/World.h"

namespace game {
namespace {
TEST(EquallySpacedRowViewTest, EntriesShareTheRow) {
  World world({{"Protoforms/Row.json", R"({"name": "Row", "size": [1, 1],
    "components": {"EquallySpacedRowView": {"RowRectFrame": ""}}})"}});
  struct Case {
    RowAlignment Alignment;
    std::vector<float> Places;
  };
  for (const auto& [alignment, places] :
       {Case{RowAlignment::Center, {-80, 80}}, {RowAlignment::Left, {-144, -48}}, {RowAlignment::Right, {144, 48}}}) {
    auto& row = Instantiate<EquallySpacedRowView>("Row");
    row.Initialize({400, 100}, 4, alignment);
    for (size_t i = 0; i < places.size(); ++i) {
      auto& entry = SceneObject::Create("Entry").Add<RectFrame>();
      entry.SetSize({80, 80});
      row.AddChild(entry);
    }
    for (size_t i = 0; i < places.size(); ++i)
      EXPECT_FLOAT_EQ(row.Object().Child(i).LocalPosition().x, places[i]) << int(alignment) << i;
    EXPECT_TRUE(row.HaveExtraSpace());
  }
}
}  // namespace
}  // namespace game
