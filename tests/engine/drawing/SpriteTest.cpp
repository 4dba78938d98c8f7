#include "engine/drawing/Sprite.h"

#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "tests/support/World.h"

using namespace engine;
using testing::IsEmpty;

namespace {
class Signboard : public Component {
 public:
  std::shared_ptr<Sprite> Face;
  FIELDS(Component, Face)
};
COMPONENT(Signboard);

const std::map<std::string, std::string> kit = {{"Atlases/Kit.json", R"({"Pictures": {
    "Kit/Button": {"Page": "Kit-1", "At": [10, 20, 200, 100], "Cuts": [40, 30, 60, 50]},
    "Kit/Bar": {"Page": "Kit-1", "At": [0, 0, 100, 40], "Cuts": [20, 20, 20, 20], "Solid": true},
    "Kit/Hand": {"Page": "Kit-2", "At": [0, 0, 200, 100], "Pivot": [50, 10]},
    "Kit/Wrong": {"Page": "Kit-1", "At": [0, 0, 200, 100], "Cuts": [1]}}})"}};

std::shared_ptr<Sprite> Load(const char* path) {
  return Resources::Instance().Load<Sprite>(path);
}

std::string Describe(const Sprite::Patches& patches) {
  std::string text;
  for (const auto& [at, area] : patches)
    text += fmt::format("{:.2f} {:.2f} {:.2f}x{:.2f} <- {:.0f} {:.0f} {:.0f}x{:.0f}\n", at.X, at.Y, at.Width, at.Height,
                        area.X, area.Y, area.Width, area.Height);
  return text;
}

TEST(Sprite, IsFoundByPath) {
  World world(kit);
  const auto button = Load("Kit/Button");
  ASSERT_TRUE(button);
  EXPECT_EQ(button, Load("Kit/Button"));
  EXPECT_EQ(button->Page, "Atlases/Kit-1");
  EXPECT_EQ(button->Size, Vec2(2, 1));
  EXPECT_EQ(Load("Kit/Hand")->Pivot, Vec2(0.25f, 0.9f));
  for (const char* absent : {"Kit/Lever", "Nowhere/Button", "Kit", ""}) EXPECT_FALSE(Load(absent)) << absent;

  world.ExpectError("Cuts");
  EXPECT_EQ(Load("Kit/Wrong")->Cuts.Left, 0) << "a wrong field keeps its default";
}

TEST(Sprite, MissingOneIsToldAndSeen) {
  auto files = kit;
  files["Protoforms/Sign.json"] = R"({"name": "Sign", "components": {"Signboard": {"Face": "Kit/Lever"}}})";
  World world(files);
  world.ExpectError("Kit/Lever");
  EXPECT_TRUE(Instantiate<Signboard>("Sign").Face);
}

TEST(Sprite, StretchesBetweenItsCuts) {
  World world(kit);
  // At twice its size: corners as drawn, and one pixel more around a soft outline.
  const auto wide = Load("Kit/Button")->Cover({4, 2});
  ASSERT_EQ(wide.size(), 9u);
  EXPECT_EQ(Describe({wide[0], wide[4], wide[8]}),
            "-2.01 0.70 0.41x0.31 <- 9 19 41x31\n"
            "-1.60 -0.50 3.00x1.20 <- 50 50 100x20\n"
            "1.40 -1.01 0.61x0.51 <- 150 70 61x51\n");
  // Lower than drawn, all of it shrinks; too narrow, its corners have no middle between them.
  EXPECT_EQ(Describe({Load("Kit/Button")->Cover({4, 0.5f})[0]}), "-2.01 0.10 0.20x0.16 <- 9 19 41x31\n");
  EXPECT_EQ(Describe({Load("Kit/Button")->Cover({0.5f, 2})[0]}), "-0.25 0.85 0.20x0.16 <- 9 19 41x31\n");
  // A middle that is narrower than drawn shows a part of its pixels.
  EXPECT_EQ(Describe({Load("Kit/Button")->Cover({1.2f, 1})[1]}), "-0.20 0.20 0.20x0.31 <- 90 19 20x31\n");
  // A bar without a middle from top to bottom takes the size of its ends from its height.
  EXPECT_EQ(Describe(Load("Kit/Bar")->Cover({3, 0.8f})),
            "-1.50 0.00 0.40x0.40 <- 0 0 20x20\n-1.10 0.00 2.20x0.40 <- 20 0 60x20\n"
            "1.10 0.00 0.40x0.40 <- 80 0 20x20\n-1.50 -0.40 0.40x0.40 <- 0 20 20x20\n"
            "-1.10 -0.40 2.20x0.40 <- 20 20 60x20\n1.10 -0.40 0.40x0.40 <- 80 20 20x20\n");
  // A picture without cuts stretches whole, from its pivot.
  EXPECT_EQ(Describe(Load("Kit/Hand")->Cover({4, 4})), "-1.02 -3.64 4.04x4.08 <- -1 -1 202x102\n");
  EXPECT_THAT(Load("Kit/Button")->Cover({0, 0}), IsEmpty());
}
}  // namespace
