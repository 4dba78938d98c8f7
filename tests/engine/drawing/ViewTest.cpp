#include "engine/drawing/View.h"

#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/ComponentClass.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
SpriteRenderer& Make(const char* name, SortingLayer layer, int order, float z = 0, SceneObject* parent = nullptr) {
  SceneObject& object = SceneObject::Create(name, parent);
  object.SetLocalPosition({0, 0, z});
  auto& sprite = object.Add<SpriteRenderer>();
  sprite.SetSprite(Sprite::Placeholder());
  sprite.SetLayer(layer);
  sprite.SetOrder(order);
  return sprite;
}
std::vector<std::string> Names(const View& view) {
  std::vector<std::string> names;
  for (const Renderer* renderer : view.Order) names.push_back(renderer->Object().Name());
  return names;
}

class Torn : public Renderer {
 public:
  Bounds LocalBounds() const override { return {Vec3(-1), Vec3(1)}; }
  void Draw(DrawList&) const override { throw std::runtime_error("nothing to draw with"); }
};
COMPONENT(Torn);

TEST(View, LeavesOutWhatCannotBeDrawn) {
  World world;
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  SceneObject::Create("torn").Add<Torn>();
  Make("whole", SortingLayer::UI, 0);
  world.ExpectError("Torn: nothing to draw with");
  View view;
  for (int frame = 0; frame < 2; ++frame) view.Collect(camera);
  EXPECT_THAT(Names(view), ElementsAre("whole"));
}

TEST(View, SortsByLayerOrderDistanceAndAge) {
  World world;
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  Make("dialog", SortingLayer::Dialog, -5);
  Make("near", SortingLayer::UI, 0, 1);
  Make("far", SortingLayer::UI, 0, 2);
  Make("first", SortingLayer::UI, 1);
  Make("second", SortingLayer::UI, 1);
  Make("low", SortingLayer::UI, -10);
  Make("ground", SortingLayer::Default, 1000);
  // A group takes one place, whatever its members say.
  SceneObject& card = SceneObject::Create("card");
  SortingGroup& group = card.Add<SortingGroup>();
  group.SetLayer(SortingLayer::Gameplay);
  Make("card text", SortingLayer::Loading, 2, 0, &card);
  Make("card face", SortingLayer::Default, 1, 0, &card);
  // None of these is seen.
  Make("off", SortingLayer::UI, 0).SetEnabled(false);
  Make("beside", SortingLayer::UI, 0).Object().SetLocalPosition({100, 0, 0});
  Make("other layer", SortingLayer::UI, 0).Object().SetLayer(LayerNumber("Hidden"));
  Make("gone", SortingLayer::UI, 0).Object().DestroyNow();
  const_cast<Camera&>(camera).SetMask(~Layers({"Hidden"}));

  View view;
  const std::vector<std::string> all = {"ground", "card face", "card text", "low",   "far",
                                        "near",   "first",     "second",    "dialog"};
  view.Collect(camera);
  EXPECT_EQ(Names(view), all);
  EXPECT_EQ(view.Batches.size(), 1u) << "what looks the same is drawn at once";
  view.Collect(camera);
  EXPECT_EQ(Names(view), all);
  EXPECT_EQ(view.Corners.size(), all.size() * 4);
}

TEST(View, DrawsNothingFlatBehindAPictureAllOverTheScreen) {
  World world;
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  Make("covered", SortingLayer::UI, 0);
  SpriteRenderer& wall = Make("wall", SortingLayer::UI, 1);
  const auto picture = std::make_shared<Sprite>(*Sprite::Placeholder());
  picture->IsSolid = true;
  wall.SetSprite(picture);
  wall.SetSize(camera.VisibleSize());
  Make("above", SortingLayer::UI, 2);
  View view;
  const auto drawn = [&] {
    view.Collect(camera);
    return view.Corners.size() / 4;
  };
  EXPECT_EQ(drawn(), 2u);
  EXPECT_EQ(view.Covered.size(), 1u) << "it may be seen soon";
  wall.SetAlpha(0.9f);
  EXPECT_EQ(drawn(), 3u);
  wall.SetAlpha(1);
  wall.SetSize(camera.VisibleSize() - 0.1f);
  EXPECT_EQ(drawn(), 3u);
}

TEST(View, DrawsWhatFallsBetweenItsSteps) {
  World world;
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  auto cube = std::make_shared<Mesh>();
  for (int i = 0; i < 8; ++i) {
    cube->Hull.push_back(Vec3(i & 1, i >> 1 & 1, i >> 2 & 1) - 0.5f);
    cube->Box.Add(cube->Hull.back());
  }
  SceneObject& thing = SceneObject::Create("Thing");
  thing.SetPosition({0, 5, 0});
  thing.Add<MeshCollider>().SetMesh(cube);
  thing.Add<RigidBody>();
  thing.Add<MeshRenderer>().SetMesh(cube);
  world.Run(0.2);

  View view;
  float last = 1e9f;
  for (int frame = 0; frame < 20; ++frame) {  // four frames for each step of the physics
    world.Frame(0.005);
    view.Collect(camera);
    ASSERT_EQ(view.Things.size(), 1u);
    const float height = view.Things[0].Place[3].y;
    EXPECT_LT(height, last - 0.002f) << "frame " << frame;
    EXPECT_GE(height, thing.Position().y);
    last = height;
  }
}

TEST(View, MasksReachTheirOrdersAndTheirGroup) {
  World world;
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  const auto mask = [](const char* name, int back, int front, SceneObject* parent = nullptr) {
    auto& made = SceneObject::Create(name, parent).Add<SpriteMask>();
    made.SetSprite(Sprite::Placeholder());
    made.SetLayers(SortingLayer::Dialog, SortingLayer::Dialog);
    made.SetBackOrder(back);
    made.SetFrontOrder(front);
  };
  mask("first dialog", 0, 999);
  mask("second dialog", 1000, 1999);
  SceneObject& card = SceneObject::Create("card");
  card.Add<SortingGroup>().SetLayer(SortingLayer::Dialog);
  mask("card", 0, 10, &card);
  Make("below", SortingLayer::Dialog, -1);
  Make("row", SortingLayer::Dialog, 999);
  Make("other row", SortingLayer::Dialog, 1000);
  Make("face", SortingLayer::Dialog, 5, 0, &card);
  for (auto* sprite : world.Root().GetAllInTree<SpriteRenderer>())
    sprite->SetMaskInteraction(MaskInteraction::VisibleInsideMask);

  View view;
  view.Collect(camera);
  std::vector<std::string> heeded;
  for (const auto& batch : view.Batches) {
    std::string names;
    for (size_t i = 0; i < batch.MaskCount; ++i)
      names += view.Masks[view.MaskNumbers[batch.FirstMask + i]].Source->Object().Name() + ";";
    heeded.push_back(names);
  }
  EXPECT_THAT(heeded, ElementsAre("", "first dialog;card;", "first dialog;", "second dialog;"));
}
}  // namespace
