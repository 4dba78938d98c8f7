#include "gameplay/analytics/LevelRecords.h"

#include <nlohmann/json.hpp>

#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/files/Workers.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
using Json = nlohmann::ordered_json;

// The level's analytics events in their order, and the data of the last one of each name.
struct Story {
  Story() {
    Workers::Instance().WaitUntilIdle();
    for (const auto& event : DeskAnalyticsLibrary::Instance().Events()) {
      if (!event.Name.starts_with("Level")) continue;
      Names.push_back(event.Name + " " + event.Text1.value_or("-") + " " + event.Text3.value_or("-"));
      Data[event.Name] = Json::parse(event.Data.value_or("{}"));
    }
  }
  std::vector<std::string> Names;
  std::map<std::string, Json> Data;
};
// The record as text, with "*" for values that differ from run to run.
std::string Line(Json record, std::initializer_list<const char*> changing) {
  for (const char* key : changing)
    if (record.contains(key)) record[key] = "*";
  return record.dump();
}
std::string Keys(const Json& record) {
  std::string keys;
  for (const auto& [key, value] : record.items()) keys += key + " ";
  return keys;
}

TEST(LevelRecords, TellALevelFromItsStartToItsEnd) {
  LevelGame game(12, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}});
  game.TapAll("baaa");
  game.RunUntil([] { return GameManager::Instance().State() == GameState::Won; }, 10);
  const Story story;
  EXPECT_EQ(story.Names, (std::vector<std::string>{"LevelStart - -", "LevelEnd Win of a test"}));

  const std::string device = "aid device_id app_version shared_id app_instance_id af_id os att online level_no ";
  const Json &start = story.Data.at("LevelStart"), &end = story.Data.at("LevelEnd");
  EXPECT_EQ(Keys(start), device + "level_info active_events event_info inventory ");
  EXPECT_EQ(Line(start["level_info"], {"items"}),
            R"({"seed":1,"level_no":12,"level_name":"of a test","try_count":0,"fail_count":0,"consecutive_win":0,)"
            R"("ease":0,"difficulty":0,"duration":300,"star_durations":[300,240,180],"items":"*",)"
            R"("chiefs_tool_stage":0})");
  EXPECT_EQ(start["level_info"]["items"][0]["starting_amount"], 3);
  EXPECT_EQ(start["level_info"]["items"][0]["goal"], true);
  EXPECT_EQ(start["level_info"]["items"][1]["goal"], false);

  EXPECT_EQ(Keys(end), device + "is_corrupted level_info event_info inventory holder_info progress s2s_enabled ");
  EXPECT_EQ(Line(end["level_info"], {"duration_left", "played_duration", "durations", "star_durations"}),
            R"({"item_pack_id":0,"item_pack_progress":-1,"seed":1,"level_no":12,"level_name":"of a test",)"
            R"("try_count":1,"fail_count":0,"consecutive_win":0,"ease":0,"difficulty":0,"given_duration":300,)"
            R"("duration_left":"*","played_duration":"*","star_durations":"*",)"
            R"("initial_items":{"goals":{"3":3},"obstacles":{"4":3},"total_goal_amount":3,"total_obstacle_amount":3},)"
            R"("final_items":{"obstacles":{"4":3},"total_goal_amount":0,"total_obstacle_amount":3},)"
            R"("clicks":[4,3,3,3],"durations":"*","holder_status":[1,2,3,1],"chiefs_tool_stage":0,"result":3})");
  EXPECT_EQ(end["holder_info"]["status"], Json({4})) << "what was collected last is gone from the tray";
}
}  // namespace
}  // namespace game
