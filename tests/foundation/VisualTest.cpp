/*
 * Checks what changes the look of things on the screen: the order of drawing, colours, golden
 * names, texture sizes, the dark veil, the hourglass and the parallax. Each test writes its
 * objects as JSON into the World's content folder, instantiates them through Make and lets time
 * run with the World. It then reads the result from renderers and materials instead of looking at
 * pixels.
 */
#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"
#include "engine/physics/Collider.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/FillbarExtensions.h"
#include "foundation/visuals/ParallaxController.h"
#include "foundation/visuals/RecolorController.h"
#include "foundation/visuals/SortingExtensions.h"
#include "foundation/visuals/SortingServices.h"
#include "foundation/visuals/SpriteSortingEventReceiver.h"
#include "foundation/visuals/TextureSizeChecker.h"
#include "tests/support/World.h"
#include "ui/GoldenTextHelper.h"
#include "ui/HourGlassAnimation.h"
#include "ui/VignetteEffect.h"

namespace game {
namespace {
using testing::ElementsAre;

class Visuals : public testing::Test {
 protected:
  // The counter names the files 1, 2 and so on, so a test can make several objects. The type T
  // must be a component of the object in the JSON, for a reference to it is returned.
  template <class T>
  T& Make(const std::string& json) {
    WriteFile(world.Folder() / "content/Protoforms" / (std::to_string(++_made) + ".json"), json);
    return Instantiate<T>(std::to_string(_made));
  }
  World world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};

 private:
  int _made = 0;
};

TEST_F(Visuals, ChangePlacesInTheOrderOfDrawing) {
  SceneObject& button = Make<SpriteRenderer>(R"({"name": "Button", "components": {"SpriteRenderer": {"Order": 2}},
    "children": [{"name": "Text", "components": {"TypesetterTemplate": {"Order": 3}}},
                 {"name": "Off", "active": false, "components": {"SpriteRenderer": {"Order": 1}}}]})")
                            .Object();
  const auto orders = [&] {
    std::vector<int> all;
    for (const Renderer* renderer : button.GetAllInTree<Renderer>()) all.push_back(renderer->Order());
    return all;
  };
  // The 1 belongs to the inactive child, so hidden renderers count for the minimum.
  EXPECT_EQ(SortingExtensions::GetMinSortingOrder(button), 1);
  // The button takes the 5 itself, its text lands at 5 + 3 = 8, and the inactive child keeps its
  // 1. The offset below, in contrast, moves the inactive child too.
  SortingExtensions::SetSortingOrder(button, 5);
  EXPECT_THAT(orders(), ElementsAre(5, 8, 1));
  SortingExtensions::AddSortingOffset(button, -2);
  EXPECT_THAT(orders(), ElementsAre(3, 6, -1));
  // With false as the last argument, the inactive child stays in its old layer.
  SortingExtensions::SetSortingLayer(button, SortingLayer::Dialog, false);
  EXPECT_EQ(button.Find("Text")->Get<Renderer>()->Layer(), SortingLayer::Dialog);
  EXPECT_EQ(button.Find("Off")->Get<Renderer>()->Layer(), SortingLayer::Default);

  auto& receiver = button.Add<SpriteSortingEventReceiver>();
  // The receiver remembers the offset it has applied. The second call therefore leaves 3 + 5 = 8
  // and doesn't make it 13, and an offset of 0 brings back the 3.
  receiver.ApplySpriteSortingOffset(5, "");
  receiver.ApplySpriteSortingOffset(5, "");
  EXPECT_EQ(orders()[0], 8);
  receiver.ApplySpriteSortingOffset(0, "");
  EXPECT_EQ(orders()[0], 3);

  // Layer and order are compared together, because an order alone says nothing between two
  // different layers.
  const auto order = [](bool highlight) {
    const auto place = MainSceneSortingService::GetSortingForMainSceneBottomPanelButton(highlight);
    return RenderOrder(place.Layer, place.Order);
  };
  EXPECT_GT(order(true), order(false));
}

TEST_F(Visuals, TakeTheColoursOfAVariant) {
  auto& tag = Make<RecolorController>(R"({"name": "Tag", "components": {
    "SpriteRenderer": {"Material": "Materials/FillBarRecolor"}, "TypesetterTemplate": {},
    "RecolorController": {
      "RecolorSpriteModifiers": [{"TargetSpriteRenderer": "", "Sprites": ["Kit/ButtonRed", "Kit/ButtonBlue"]}],
      "RecolorTextModifiers": [{"TargetTextRenderer": "", "Materials": ["Fonts/AguBlack_Red", "Fonts/AguBlack_Blue"]}]},
    "RecolorGrayScaleController": {"RecolorSpriteGroups": [{"TargetSpriteRenderers": [""],
      "RecolorProperties": [{}, {"UpColor": "#0000FF", "DownRgbMultiplier": [1, 2, 3]}]}]}}})");
  auto& sprite = *tag.Object().Get<SpriteRenderer>();
  auto& text = *tag.Object().Get<TypesetterTemplate>();
  // Index 1 takes the second entry of each list, for the sprite as well as for the text.
  tag.ApplyColor(1);
  EXPECT_EQ(sprite.Sprite(), Resources::Instance().Load<Sprite>("Kit/ButtonBlue"));
  EXPECT_EQ(text.SharedMaterial(), Resources::Instance().Load<Material>("Fonts/AguBlack_Blue"));
  tag.Object().Get<RecolorGrayScaleController>()->ApplyColor(1);
  // These values are set as overrides of this one renderer, so others with the same material keep
  // their colours. The multiplier has three parts, and the fourth is filled with 0.
  EXPECT_EQ(sprite.Overrides().Get("_ColorUp"), Vec4(0, 0, 1, 1));
  EXPECT_EQ(sprite.Overrides().Get("_DownRgbMultiplier"), Vec4(1, 2, 3, 0));

  FillbarExtensions::Glow(sprite);
  world.Run(0.5);
  EXPECT_EQ(sprite.OwnMaterial().GetVector("_DownRgbMultiplier"), Vec4(1.12f));
  // Without its material the sprite has nothing that could fade. Fade must then return something
  // inactive instead of failing.
  sprite.SetSharedMaterial(nullptr);
  EXPECT_FALSE(FillbarExtensions::Fade(sprite).IsActive()) << "this look has no light";
}

TEST_F(Visuals, MakeTextsGoldenAndPlainAgain) {
  auto& name = Make<TypesetterTemplate>(R"({"name": "Name", "components": {"TypesetterTemplate": {
    "Material": "Fonts/AguBlack_Green", "Colour": "#00FF00", "HasGradient": true}}})");
  const auto green = name.SharedMaterial();
  // Taking away a shine that was never given must leave the look alone.
  GoldenTextHelper::HandleShiny(name, false);
  EXPECT_EQ(name.SharedMaterial(), green);
  // The second call must not remember the gold as the look to return to, or the name would stay
  // golden after the next call.
  for (int twice = 0; twice < 2; ++twice) GoldenTextHelper::HandleShiny(name, true);
  EXPECT_EQ(name.SharedMaterial(), Resources::Instance().Load<Material>("Fonts/AguBlack_Shiny_Gold"));
  // The green gives way to the default colour while the name is golden, and has to come back with
  // the material.
  EXPECT_EQ(name.Colour(), Colour());
  GoldenTextHelper::HandleShiny(name, false);
  EXPECT_EQ(name.SharedMaterial(), green);
  EXPECT_EQ(name.Colour(), (Colour{0, 1, 0}));
  EXPECT_TRUE(name.HasGradient());
}

TEST_F(Visuals, GetTexturesAsLargeAsTheyAreSeen) {
  // The resolution of 64 divides the texture into 64 by 64 places, which is also the size of the
  // mask made below.
  auto& checker = Make<TextureSizeChecker>(R"({"name": "Camera", "components": {
    "Camera": {"Size": 9.6}, "TextureSizeChecker": {"UvCheckResolution": 64}}})");
  checker.InitializeCam();
  // A square that uses its whole texture. From the front, each of its sides covers 1000 pixels of the screen.
  const TextureSizeChecker::TexturedMesh square{.Vertices = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}},
                                                .Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                                                .Triangles = {0, 1, 2, 0, 2, 3}};
  // Scaled by 20, a side of 1 unit covers 1000 pixels, and the next power of two is 1024.
  const auto best = checker.GetRecommendedTexSize("Square", &square, Vec3(20));
  EXPECT_EQ(best.Size, 1024);
  EXPECT_NEAR(best.Max, 1000, 30);
  // For views spread evenly over all directions, the cosine of the angle is 0.4 at the 40th
  // percentile. The seen area shrinks by that factor and a side by its root, which gives about 632
  // pixels.
  EXPECT_NEAR(best.Percentile40, 1000 * std::sqrt(0.4f), 30) << "seen from the side, it is narrower";
  EXPECT_GT(best.Coverage, 0.95f);
  // One triangle covers half of the texture, and the bound of 0.55 leaves room for the places on
  // its diagonal. The empty mesh must give a size of 0.
  const TextureSizeChecker::TexturedMesh back{square.Vertices, square.Uvs, {0, 1, 2}}, nothing;
  EXPECT_LT(checker.GetRecommendedTexSize("Half", &back, Vec3(20)).Coverage, 0.55f);
  EXPECT_EQ(checker.GetRecommendedTexSize("Nothing", &nothing, Vec3(20)).Size, 0);

  TextureSizeChecker::Mask mask(64 * 64);
  // The triangle is 0.001 wide, while a place is 1/64, about 0.016. It must mark its place even if
  // it covers no centre.
  checker.RasterizeUvTri({0.5f, 0.5f}, {0.501f, 0.5f}, {0.5f, 0.501f}, mask);
  EXPECT_EQ(TextureSizeChecker::CountTrue(mask), 1) << "smaller than one place";
  // The path is relative to the data folder. Reading the picture back shows that each place became
  // one pixel.
  checker.SaveDebugPng(mask, "masks/dot.png");
  const auto picture = DecodePicture(ReadFile(world.Folder() / "data/masks/dot.png").value_or(""));
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->Width(), 64);
}

TEST_F(Visuals, DarkenTheScreenAroundASpot) {
  // The veil takes its size from what the main camera sees, so there has to be one.
  SceneObject::Create("camera").Add<Camera>();
  auto& vignette = Make<VignetteEffect>(R"({"name": "Veil", "components": {"BoxCollider": {},
    "SpriteRenderer": {"Sprite": "PrimitiveShapes/Square", "Material": "Materials/Vignette"},
    "VignetteEffect": {"BoxCollider": "", "SpriteRenderer": ""}}})");
  auto& sprite = *vignette.Object().Get<SpriteRenderer>();
  const auto dark = [&] { return sprite.OwnMaterial().GetColour("_Color").A; };
  // Initialize only stores the 0.8 as the darkness to reach. The veil starts out clear, or it
  // would flash before it fades in.
  vignette.Initialize({SortingLayer::Tutorial, 5}, 0.8f);
  EXPECT_EQ(dark(), 0);
  vignette.PlayFadeIn();
  world.Run(0.4);
  EXPECT_FLOAT_EQ(dark(), 0.8f);
  // Another screen size changes what the camera sees, and the veil must cover it at once, without
  // waiting for a frame.
  Screen::Instance().SetSize(600, 600);
  EXPECT_EQ(sprite.Size(), Camera::Main()->VisibleSize());
  // The Ref turns false when its target is destroyed, so it can be asked after the veil has gone,
  // unlike the reference.
  const Ref<VignetteEffect> gone = &vignette;
  // With true, the veil destroys itself at the end of the fade: it is still there after 0.25
  // seconds and gone after 0.45.
  vignette.PlayFadeOut(true);
  world.Run(0.25);
  EXPECT_TRUE(gone);
  world.Run(0.2);
  EXPECT_FALSE(gone);
}

TEST_F(Visuals, LetSandRunOutAndTurnTheHourglass) {
  auto& glass = Make<FlashDealHourGlassAnimation>(R"({"name": "Glass", "components": {
      "FlashDealHourGlassAnimation": {"Container": "Body", "FillTop": "Body/Top", "FillBottom": "Body/Bottom"}},
    "children": [{"name": "Body", "children": [
      {"name": "Top", "components": {"SpriteRenderer": {"Material": "Materials/Sand"}}},
      {"name": "Bottom", "components": {"SpriteRenderer": {"Material": "Materials/Sand"}}}]}]})");
  SceneObject& body = *glass.Object().Find("Body");
  // The ratio of the upper sand grows to 1 while the glass runs out, and drops to the beginning
  // after the turn.
  const auto ran = [&] { return body.Find("Top")->Get<SpriteRenderer>()->OwnMaterial().GetFloat("_Ratio"); };
  glass.Initialize();
  world.Run(4);
  EXPECT_TRUE(ran() > 0.3f && ran() < 1) << ran();
  // A stopped timer must hold the sand for as long as it likes. These 4 seconds don't count, so
  // after the next 1.2 the animation has run for 5.2: the sand is out and the glass is on its way
  // round.
  glass.OnGameTimerStopped(true);
  const float before = ran();
  world.Run(4);
  EXPECT_EQ(ran(), before);
  glass.OnGameTimerStopped(false);
  world.Run(1.2);
  EXPECT_EQ(ran(), 1);
  EXPECT_GT(AngleBetween(body.Up(), {0, 1, 0}), 1);
  world.Run(0.3);
  EXPECT_LT(ran(), 0.1f);
  EXPECT_LT(AngleBetween(body.Up(), {0, 1, 0}), 1) << "and begins anew";
}

TEST_F(Visuals, MoveFarThingsLess) {
  auto& parallax = Make<ParallaxController>(R"({"name": "Hills", "components": {
      "ParallaxController": {"Layers": ["Far"], "ParallaxDirection": "Right"}},
    "children": [{"name": "Far", "components": {"ParallaxLayer": {"ParallaxMultiplier": 0.5}}}]})");
  // The first position only sets the starting point. The second is 2 further, and half of that
  // moves the layer by 1. If the first counted as a movement, the layer would be at 6.
  for (const float position : {10.f, 12.f}) parallax.OnTargetReposition(position);
  EXPECT_EQ(parallax.Object().Find("Far")->LocalPosition(), Vec3(1, 0, 0));
}
}  // namespace
}  // namespace game
