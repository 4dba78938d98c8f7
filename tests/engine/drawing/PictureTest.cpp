// What OpenGL draws in the end, told by the colours of a few pixels.
#include <SDL_image.h>
#include <gtest/gtest.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
// A screen of 8 by 8 units, ten pixels each.
class APicture : public testing::Test {
 protected:
  APicture() {
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetLocalPosition({0, 0, -10});
    camera.Add<Camera>().SetSize(4);
    camera.Get<Camera>()->SetBackground({0, 0, 0, 1});
  }
  SpriteRenderer& Square(Vec3 at, Vec2 size, Colour colour) {
    SceneObject& object = SceneObject::Create("Square");
    object.SetLocalPosition(at);
    auto& sprite = object.Add<SpriteRenderer>();
    sprite.SetSprite(Resources::Instance().Load<Sprite>("PrimitiveShapes/Square"));
    sprite.SetSize(size);
    sprite.SetColour(colour);
    return sprite;
  }
  void Draw() {
    const auto file = _world.Folder() / "picture.png";
    ASSERT_TRUE(Drawing::Instance().SavePicture(file));
    SDL_Surface* read = IMG_Load(file.c_str());
    ASSERT_TRUE(read);
    _picture.reset(SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGB24, 0));
    SDL_FreeSurface(read);
  }
  // In plain words, as "red" or "red green".
  std::string ColourAt(float x, float y) {
    const auto* pixel =
        static_cast<uint8_t*>(_picture->pixels) + int(40 - y * 10) * _picture->pitch + int(40 + x * 10) * 3;
    std::string words;
    for (const auto& [part, name] : {std::pair{0, "red"}, {1, "green"}, {2, "blue"}})
      if (pixel[part] > 127) words += (words.empty() ? "" : " ") + std::string(name);
    return words;
  }

  World _world{{{"Atlases/Broken.json", R"({"Pictures": {"Broken/Sign": {"Page": "Broken-1"}}})"},
                {"Atlases/Broken-1.page", "no picture"}},
               {.Width = 80, .Height = 80, .Data = {}, .Content = {CONTENT_MADE}}};
  std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> _picture{nullptr, SDL_FreeSurface};
};

TEST_F(APicture, HidesWhatLiesBehindSolidThings) {
  auto wall = std::make_shared<Mesh>();
  for (const Vec3 corner : {Vec3(-1, -1, 0), Vec3(1, -1, 0), Vec3(1, 1, 0), Vec3(-1, 1, 0)}) {
    wall->Vertices.push_back({corner, {0, 0, -1}, {0, 255, 0, 0}});
    wall->Box.Add(corner);
  }
  wall->Indices = {0, 1, 2, 0, 2, 3};
  auto& solid = SceneObject::Create("Wall").Add<MeshRenderer>();
  solid.SetMesh(wall);
  Square({-1, 0, 5}, {2, 8}, {1, 0, 0, 1});     // behind it, though it comes later
  Square({1, 0, -5}, {1, 8}, {0, 0, 1, 0.7f});  // before it, and a little clear
  Draw();
  EXPECT_EQ(ColourAt(-1, 3), "red");
  EXPECT_EQ(ColourAt(-0.5f, 0), "green");
  EXPECT_EQ(ColourAt(0.2f, 0), "green");
  EXPECT_EQ(ColourAt(3, 3), "");
  EXPECT_EQ(ColourAt(0.8f, 0), "blue");
}

TEST_F(APicture, OverlayCamerasCoverAllThatCameBefore) {
  Square({0, 0, 0}, {8, 8}, {1, 0, 0, 1}).SetLayer(SortingLayer::Loading);
  Square({0, 0, 5}, {2, 2}, {0, 1, 0, 1}).Object().SetLayer(LayerNumber("Tutorial"));
  Camera& overlay = SceneObject::Create("Overlay").Add<Camera>();
  overlay.CopyFrom(*Camera::Main());
  overlay.SetOverlay(true);
  overlay.SetMask(Layers({"Tutorial"}));
  Draw();
  EXPECT_EQ(ColourAt(0, 0), "green");
  EXPECT_EQ(ColourAt(3, 0), "red");
}

TEST_F(APicture, CutsWhatHeedsMasks) {
  auto& mask = SceneObject::Create("Mask").Add<SpriteMask>();
  mask.SetSprite(Resources::Instance().Load<Sprite>("PrimitiveShapes/Square"));
  mask.Object().SetLocalScale({2 / mask.Sprite()->Size.x, 2 / mask.Sprite()->Size.y, 1});
  SceneObject::Create("Closed").Add<SpriteMask>();  // as a list that has no height
  Square({0, 2, 0}, {8, 4}, {1, 0, 0, 1}).SetMaskInteraction(MaskInteraction::VisibleInsideMask);
  Square({0, -2, 0}, {8, 4}, {0, 0, 1, 1}).SetMaskInteraction(MaskInteraction::VisibleOutsideMask);
  Draw();
  EXPECT_EQ(ColourAt(0, 0.5f), "red");
  EXPECT_EQ(ColourAt(0, 2), "");
  EXPECT_EQ(ColourAt(0, -0.5f), "");
  EXPECT_EQ(ColourAt(0, -2), "blue");
}

TEST_F(APicture, ShowsThatOneIsBroken) {
  _world.ExpectError("Broken-1.page is no picture");
  Square({0, 0, 0}, {4, 4}, {}).SetSprite(Resources::Instance().Load<Sprite>("Broken/Sign"));
  Draw();
  EXPECT_EQ(ColourAt(-1.5f, 1.5f), "red blue");
}
}  // namespace
