#include "engine/drawing/Camera.h"

#include <gtest/gtest.h>

#include "engine/drawing/Screen.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
void ExpectNear(Vec3 a, Vec3 b) {
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(a[i], b[i], 1e-4f) << "axis " << i;
}

TEST(Camera, FindsThePointUnderAFinger) {
  World world({}, {.Width = 1080, .Height = 2400, .Data = {}, .Content = {}});
  EXPECT_EQ(Camera::Main(), nullptr);
  SceneObject& pivot = SceneObject::Create("Pivot");
  Camera& overlay = SceneObject::Create("Tutorial", &pivot).Add<Camera>();
  overlay.SetOverlay(true);
  Camera& camera = SceneObject::Create("Camera", &pivot).Add<Camera>();
  EXPECT_EQ(Camera::Main(), &camera);
  camera.SetSize(10);
  camera.Object().SetLocalPosition({0, 0, -100});
  EXPECT_EQ(camera.VisibleSize(), Vec2(9, 20));
  ExpectNear(camera.ScreenToWorld({0, 0}), {-4.5f, -10, -100});
  ExpectNear(camera.ScreenToWorld({810, 1800}), {2.25f, 5, -100});

  // Looking down on a board: the ray from the finger meets the ground where the camera draws it.
  pivot.SetLocalEuler({80, 0, 0});
  const Vec2 finger(300, 700);
  const Vec3 start = camera.ScreenToWorld(finger), way = camera.Object().Forward();
  const Vec3 ground = start - way * (start.y / way.y);
  const Vec2 seen = camera.WorldToScreen(ground);
  EXPECT_NEAR(seen.x, finger.x, 0.01f);
  EXPECT_NEAR(seen.y, finger.y, 0.01f);

  camera.Object().SetActive(false);
  EXPECT_EQ(Camera::Main(), nullptr) << "an overlay camera is none";
}
}  // namespace
