#include <RescueLevel/RescueLevelData.pb.h>
#include <gtest/gtest.h>

#include "engine/drawing/Drawing.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
// It says why a button has done nothing, and that button may stand on the last of several dialogs.
TEST(FloatingMessage, LiesAboveTheDialogsOfEachScene) {
  constexpr int dialogs = 5;
  HeadlessGame game({.Level = 12});
  const auto orderOfMessage = [&] {
    game.RunUntilSceneIsOpen();
    Scenes::Instance().ShowFloatingMessage("No, sorry!");
    game.Run(0.2);
    for (const auto& renderer : Drawing::Instance().Renderers.Tidy())
      if (const auto* text = dynamic_cast<const TextRenderer*>(renderer.Get()); text && text->Text() == "No, sorry!")
        return text->Order();
    return 0;
  };
  EXPECT_GT(orderOfMessage(), dialogs * DialogService::DialogMaxRendererCount) << "at home";
  Scenes::Instance().OpenGameplayScene();
  EXPECT_GT(orderOfMessage(), dialogs * DialogService::DialogMaxRendererCount) << "in a level";
  RescueLevelDataService::Instance().LoadRescueLevel("RescueLevel_0001",
                                                     RescueLevelDataService::GetRescueLevelData("RescueLevel_0001"));
  Scenes::Instance().OpenRescueGameplayScene();
  EXPECT_GT(orderOfMessage(), dialogs * DialogService::DialogMaxRendererCount) << "in a rescue level";
}
}  // namespace
}  // namespace game
