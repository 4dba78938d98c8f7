#pragma once
#include <ctime>

#include "publisher/HelvixAnalyticsService.h"
#include "tests/publisher/PublisherLine.h"
#include "tests/support/ServiceWorld.h"

namespace game {
inline constexpr auto On =
    R"({"enabled": true, "platform_android": true, "version_min": "1.0.0", "rollout_percentage": 100})";
inline const std::map<std::string, std::string> KitFiles{
    {"Settings/Publisher.json", fmt::format(R"({{"Address": "{}", "GameId": "500"}})", PublisherLine::Address)}};

// One run of the game, on the folder of the runs before.
struct KitWorld : GameWorld {
  explicit KitWorld(LiveWorld& server, std::filesystem::path data = {})
      : GameWorld({ServiceScopeType::GeneralApplicationScope, ServiceScopeType::ApplicationScope,
                   ServiceScopeType::GeneralDataScope, ServiceScopeType::UserDataScope},
                  KitFiles, {.Data = std::move(data), .Content = {CONTENT_SOURCES}, .MakeWebClient = [&server] {
                               return std::make_unique<PublisherLine>(server);
                             }}) {
    Clock::Instance().SetUtc(std::chrono::sys_seconds(std::chrono::seconds(std::time(nullptr))));
    Root().Add<FocusService>();
    Root().Add<TimeService>().Initialize();
  }
  PublisherLine& Line() { return PublisherLine::Instance(); }
  // Longer frames, since much time passes here.
  void Pass(double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.1) Frame(0.1);
  }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& event : Line().Heard().All) names.push_back(event.Name);
    return names;
  }
};
inline HelvixAnalyticsService& Bridge() {
  return HelvixAnalyticsService::Instance();
}
inline void Earn(int64_t coins) {
  Bridge().SendGameEconomyEvent({"Test", "coin", coins, 0, coins});
}
}  // namespace game
