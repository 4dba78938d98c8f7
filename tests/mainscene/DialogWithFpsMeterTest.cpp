#include "mainscene/DialogWithFpsMeter.h"

#include <gmock/gmock.h>

#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/scene/ComponentClass.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
class PlayedDialog final : public DialogWithFpsMeter {
  game::FpsRecordSource FpsRecordSource() const override { return game::FpsRecordSource::SpaceTrip; }
};
COMPONENT(PlayedDialog);

TEST(DialogWithFpsMeter, TheHomeScreenCountsItsFramesBeforeAndAfterIt) {
  constexpr const char* text = R"({"name": "PlayedDialog", "components": {"PlayedDialog": {"RelativeContainer": ""}}})";
  HeadlessGame game({.Level = 30, .Files = {{"Protoforms/Dialogs/PlayedDialog.json", text}}});
  const auto play = [&] {
    auto& dialog = DialogService::Instance().CreateDialog<PlayedDialog>("Dialogs/PlayedDialog");
    dialog.Show();
    game.Run(1.5);
    dialog.Close();
    game.Run(1);
  };
  play();
  play();
  std::vector<std::string> counted;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name == "FPS") counted.push_back(*event.Text2);
  EXPECT_THAT(counted, testing::ElementsAre("MainScene", "SpaceTrip", "MainScene", "SpaceTrip"));
  const auto& home = ScopeManager::Instance().GetServiceScope(ServiceScopeType::MainSceneScope)->ScopeObject();
  EXPECT_EQ(home.GetAllInTree<FpsMeter>().size(), 1u) << "that of the home screen itself";
}
}  // namespace
}  // namespace game
