#include <gtest/gtest.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "levels/session/LevelStartUtils.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// What the edge of the screen cuts off.
std::vector<std::string> CutOff(const SceneObject& tree) {
  std::vector<std::string> cut;
  const Rect area{-1, -1, float(Screen::Instance().Width()) + 2, float(Screen::Instance().Height()) + 2};
  for (const Renderer* renderer : tree.GetAllInTree<Renderer>(false)) {
    const Bounds bounds = renderer->WorldBounds();
    if (!renderer->IsAwake() || bounds.IsEmpty()) continue;
    Vec2 least(1e9f), most(-1e9f);
    for (int corner = 0; corner < 8; ++corner) {
      const Vec3 choice(corner & 1, corner >> 1 & 1, corner >> 2 & 1);
      const Vec2 pixel = Camera::Main()->WorldToScreen(glm::mix(bounds.Min, bounds.Max, choice));
      least = glm::min(least, pixel);
      most = glm::max(most, pixel);
    }
    const bool isOutside = most.x < 0 || least.x > area.Width || most.y < 0 || least.y > area.Height;
    if (!isOutside && !(area.Contains(least) && area.Contains(most))) cut.push_back(renderer->Name());
  }
  return cut;
}

struct Shape {
  const char* Name;
  int Width, Height, Notch;
};
class ScreenOfALevel : public testing::TestWithParam<Shape> {};
INSTANTIATE_TEST_SUITE_P(, ScreenOfALevel,
                         testing::Values(Shape{"Tablet", 1536, 2048, 0}, Shape{"Phone", 1080, 1920, 0},
                                         Shape{"LongPhone", 1080, 2520, 90}),
                         [](const auto& info) { return info.param.Name; });

TEST_P(ScreenOfALevel, ShowsEverythingWhole) {
  const auto [name, width, height, notch] = GetParam();
  HeadlessGame game({.Level = 24, .Width = width, .Height = height});
  Screen::Instance().SetSafeArea({0, 0, float(width), float(height - notch)});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  auto& ui = GameplayUIService::Instance();
  EXPECT_EQ(CutOff(ui.Object()), std::vector<std::string>());
  for (const MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1)) {
    const Vec2 pixel = Camera::Main()->WorldToScreen(item->Object().Position());
    EXPECT_TRUE(pixel.x > 0 && pixel.x < float(width)) << item->Object().Path();
  }

  ui.TryShowPauseDialog();
  const auto dialogFits = [&] {
    game.Run(1);
    EXPECT_EQ(CutOff(DialogService::Instance().CurrentDialog()->Object()), std::vector<std::string>());
  };
  dialogFits();
  ui.ShowEgoSpaceDialog({}, {});
  dialogFits();
  DialogService::Instance().CloseAllDialogsSilent();
  LevelLostDialog::Open();
  dialogFits();
}

TEST(ScreenOfALevelInAWindow, FitsAgainWhenTheWindowChanges) {
  HeadlessGame game({.Level = 24, .Width = 450, .Height = 1050});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  const auto frameWidth = [&](int width, int height) {
    Screen::Instance().SetSize(width, height);
    game.Run(0.1);
    return GameplayBoardService::Instance().Object().Find("Frame")->Get<SpriteRenderer>()->Size().x;
  };
  const float wide = frameWidth(720, 960);
  EXPECT_EQ(CutOff(GameplayUIService::Instance().Object()), std::vector<std::string>());

  EXPECT_LT(frameWidth(450, 1050), wide);
  LevelStartUtils::TryPlayLevel(ShownFromType::LevelRetry);
  game.Run(2);
  EXPECT_EQ(frameWidth(720, 960), wide) << "also in a later try";
}
}  // namespace
}  // namespace game
