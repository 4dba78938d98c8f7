#include <gtest/gtest.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "tests/support/World.h"
#include "ui/CardViewBase.h"
#include "ui/SlicedProgressBar.h"

namespace game {
namespace {
struct KitPartsTest : testing::Test {
  World Game{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
};

TEST_F(KitPartsTest, ASlicedBarFillsStepByStep) {
  auto& bar = Instantiate<SlicedProgressBar>("Kit/SlicedBar");
  SceneObject &fill = *bar.Object().Find("Fill"), &marks = *bar.Object().Find("Separators");
  struct Case {
    int Steps, Current;
    float Width;  // of a track of 4
  };
  for (const auto& [steps, current, width] :
       {Case{5, 3, 2.34f}, {5, 5, 3.88f}, {4, 1, 0.94f}, {3, 9, 3.88f}, {0, 0, 0}}) {
    bar.Initialize(steps, current, false);
    EXPECT_EQ(int(marks.Children().size()), std::max(steps - 1, 0));
    EXPECT_EQ(fill.IsActive(), current > 0);
    if (fill.IsActive()) EXPECT_NEAR(fill.Get<SpriteRenderer>()->Size().x, width, 0.001f) << current << "/" << steps;
  }
}

TEST_F(KitPartsTest, ACardShowsItsDucksInTheMiddle) {
  auto& card = Instantiate<CardViewBase>("Kit/CollectionCard");
  const auto places = [&] {
    std::vector<float> seen;
    for (const auto& duck : card.Object().Find("Card/Ducks")->Children())
      if (duck->IsActive()) seen.push_back(std::round(duck->LocalPosition().x * 10) / 10);
    return seen;
  };
  card.Initialize({.DuckCount = 3, .Rarity = CardRarity::Golden});
  EXPECT_EQ(places(), (std::vector{-0.4f, 0.f, 0.4f}));
  EXPECT_EQ(card.GetDuckCount(), 6);
  card.Initialize({.DuckCount = 9});
  EXPECT_EQ(places().size(), 5u) << "as many as there is room for";

  card.SetSortingOrder(100, true);
  EXPECT_EQ(card.Object().Find("Card/Picture")->Get<SpriteRenderer>()->Order(), 100);
  EXPECT_EQ(card.Object().Find("Card/Face")->Get<SpriteRenderer>()->Order(), 101);
}
}  // namespace
}  // namespace game
