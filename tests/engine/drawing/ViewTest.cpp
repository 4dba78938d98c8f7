#include "engine/drawing/View.h"

#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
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
}  // namespace
