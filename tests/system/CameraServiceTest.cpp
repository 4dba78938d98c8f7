#include "system/CameraService.h"

#include <gtest/gtest.h>

#include "engine/drawing/Screen.h"
#include "tests/support/HeadlessGame.h"

using namespace game;

namespace {
// Nothing of the game's width is lost on tall screens, and nothing of its height on wide ones.
TEST(CameraServiceTest, EveryScreenShowsEnough) {
  HeadlessGame game({.Level = 2});
  auto& camera = CameraService::Instance();
  camera.AddTutorialCamera();
  const auto& lesson = *camera.CameraPivot().Find("TutorialCamera")->Get<engine::Camera>();
  int changes = 0;
  const auto counting = camera.OnCameraSizeChanged.Subscribe({&game.Root(), [&] { ++changes; }});
  struct Case {
    int Width, Height;
    Vec2 Seen;
  };
  for (const auto& [width, height, seen] : {Case{1080, 1920, {10.969f, 19.5f}},
                                            {1080, 2400, {9.5f, 21.111f}},
                                            {1536, 2048, {14.775f, 19.7f}},
                                            {1000, 1000, {19.7f, 19.7f}}}) {
    Screen::Instance().SetSize(width, height);
    EXPECT_NEAR(camera.ScreenWidth(), seen.x, 1e-3) << width << " x " << height;
    EXPECT_NEAR(camera.ScreenHeight(), seen.y, 1e-3) << width << " x " << height;
    EXPECT_EQ(lesson.Size(), camera.Camera().Size()) << "what a lesson points at stays where it is touched";
  }
  EXPECT_EQ(changes, 3) << "the first one has the shape that the game began with";

  Screen::Instance().SetSafeArea({0, 100, 1000, 850});
  EXPECT_EQ(changes, 4) << "whoever stands at an edge moves with it";
  const Rect safe = camera.GetScreenRect(true);
  EXPECT_NEAR(safe.Y, -9.85f + 1.97f, 1e-3);
  EXPECT_NEAR(safe.Top(), 9.85f - 0.985f, 1e-3);
}
}  // namespace
