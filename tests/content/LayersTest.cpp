// Includes of the sources look down the layers of the house or sideways, never up.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace {
// The layers from the lowest up. Folders in neither list are features, which lie between the two.
const std::vector<std::set<std::string>> Below{
    {"engine"},
    {"foundation"},
    {"analytics", "assets", "backend", "database", "player", "publisher", "system"},
    {"ui"}};
const std::vector<std::set<std::string>> Above{{"startup"}, {"app"}};

// An event adds itself to the lists of other features, as EventItem and HomeDisplay show, and nobody asks for a single
// event. These files still do: when you work in one of them, give it a list for events, and remove it here.
const std::set<std::string> AskForOneEvent{
    "abtest/GetAbAndSegmentRelatedDataCommand.cpp -> events/dailybonus/DailyBonusService.h",
    "abtest/services/DailyBonusAbService.cpp -> events/dailybonus/DailyBonusService.h",
    "gameplay/analytics/LevelRecords.cpp -> events/crownrush/CrownRushEventService.h",
    "gameplay/dialogs/LevelWonDialog.cpp -> events/treasurecave/TreasureCaveDialogs.h",
    "gameplay/dialogs/LevelWonDialog.cpp -> events/treasurecave/TreasureCaveEventService.h",
    "gameplay/effects/GameplayPools.cpp -> events/treasurecave/TreasureCaveEventService.h",
    "gameplay/effects/GameplayPools.cpp -> events/treasurecave/TreasureCaveTokenView.h",
    "gameplay/hud/GameplayItemHuntContainer.cpp -> events/itemhunt/ItemHuntEventService.h",
    "gameplay/hud/GameplayItemHuntContainer.cpp -> events/itemhunt/ItemHuntLevelService.h",
    "gameplay/hud/GameplayTopPanel.cpp -> events/itemhunt/ItemHuntEventService.h",
    "gameplay/session/GameManager.cpp -> events/treasurecave/TreasureCaveDialogs.h",
    "gameplay/session/GameManager.cpp -> events/treasurecave/TreasureCaveEventService.h",
    "gameplay/tutorials/GameplayTutorialService.cpp -> events/itemhunt/ItemHuntEventService.h",
    "gameplay/tutorials/GameplayTutorialService.cpp -> events/itemhunt/ItemHuntGameplayTutorial.h",
    "levels/WelcomeBackService.cpp -> events/crownrush/CrownRushEventService.h",
    "levels/dialogs/PrelevelDialog.cpp -> events/crownrush/CrownRushContainer.h",
    "levels/dynamic/GetDynamicLevelsConfigCommand.cpp -> events/crownrush/CrownRushEventService.h",
    "levels/session/PrelevelBoosterService.cpp -> events/crownrush/CrownRushEventService.h",
    "mainscene/MainSceneTutorialService.cpp -> events/crownrush/CrownRushContainer.h",
    "mainscene/MainSceneTutorialService.cpp -> events/crownrush/TutorialCrownRush.h",
    "mainscene/rewards/RewardDisplayUtils.cpp -> events/marathon/MarathonEventData.h",
    "mainscene/rewards/RewardDisplayUtils.cpp -> events/marathon/MarathonEventService.h"};
// Folders of what events share, which is open to all.
const std::set<std::string> SharedByEvents{"races", "rewards", "standings"};

size_t LayerOf(const std::string& file) {
  const std::string folder = file.substr(0, file.find('/'));
  for (size_t i = 0; i < Below.size(); ++i)
    if (Below[i].contains(folder)) return i;
  for (size_t i = 0; i < Above.size(); ++i)
    if (Above[i].contains(folder)) return Below.size() + 1 + i;
  return Below.size();
}
bool IsOfOneEvent(const std::string& file) {
  const std::filesystem::path path = file;
  const auto folder = path.parent_path();
  return *path.begin() == "events" && folder != "events" && !SharedByEvents.contains(*std::next(folder.begin()));
}

// "file -> included" for each include between two sources for which `isSo` is true.
std::set<std::string> Includes(const std::function<bool(const std::string& file, const std::string& included)>& isSo) {
  const std::filesystem::path sources = std::filesystem::path(CONTENT_SOURCES).parent_path() / "src";
  std::set<std::string> found;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    if (!entry.is_regular_file()) continue;
    const std::string file = entry.path().lexically_relative(sources);
    std::ifstream text(entry.path());
    for (std::string line; std::getline(text, line);) {
      constexpr std::string_view start = "#include \"";
      if (!line.starts_with(start)) continue;
      const std::string included = line.substr(start.size(), line.rfind('"') - start.size());
      if (std::filesystem::exists(sources / included) && isSo(file, included)) found.insert(file + " -> " + included);
    }
  }
  return found;
}

TEST(LayersTest, IncludesOnlyLookDown) {
  EXPECT_THAT(Includes([](const auto& file, const auto& included) { return LayerOf(included) > LayerOf(file); }),
              testing::IsEmpty());
}

// On a phone there is no desk.
TEST(LayersTest, OnlyTheAppKnowsTheDesk) {
  const auto found = Includes([](const std::string& file, const std::string& included) {
    return included.starts_with("engine/desk/") && !file.starts_with("engine/desk/") && !file.starts_with("app/");
  });
  EXPECT_THAT(found, testing::ElementsAre("engine/Engine.cpp -> engine/desk/Desk.h"));
}

TEST(LayersTest, NoOtherFeatureAsksForASingleEvent) {
  const auto found = Includes([](const std::string& file, const std::string& included) {
    return IsOfOneEvent(included) && !file.starts_with("events/") && LayerOf(file) == Below.size();
  });
  EXPECT_THAT(found, testing::UnorderedElementsAreArray(AskForOneEvent));
}
}  // namespace
