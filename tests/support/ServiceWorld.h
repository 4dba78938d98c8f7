#pragma once
#include "player/TimeService.h"
#include "system/FocusService.h"
#include "tests/support/GameWorld.h"

// The scopes and databases that services of the player need, with a clock that the test moves:
//   ServiceWorld world;
//   world.Pass(1800);
class ServiceWorld : public GameWorld {
 public:
  static constexpr int64_t Start = 1'800'000'000;  // the time at which the test begins, in Unix seconds

  explicit ServiceWorld(std::map<std::string, std::string> files = {})
      : GameWorld({game::ServiceScopeType::GeneralApplicationScope, game::ServiceScopeType::ApplicationScope,
                   game::ServiceScopeType::GeneralDataScope, game::ServiceScopeType::UserDataScope},
                  std::move(files), {.Content = {CONTENT_SOURCES}}) {
    SetTime(Start);
    Root().Add<game::FocusService>();
    auto& time = Root().Add<game::TimeService>();
    time.Initialize();
    time.SetTimeActionsEnabled(true);
  }
  void SetTime(int64_t second) { engine::Clock::Instance().SetUtc(game::TimeUtils::FromUnixTimeInSeconds(second)); }
  // Moves the clock within one frame, as if the device had slept that long.
  void Pass(int64_t seconds) {
    SetTime(game::TimeUtils::CurrentUtcTimeInSeconds() + seconds);
    Frame();
  }
};
