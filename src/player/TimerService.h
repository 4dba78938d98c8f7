#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// Calls somebody when the game's clock shows a given second, or as soon as the game is awake after it. Forgets all when
// the game ends.
class TimerService final : public Service<TimerService, ServiceScopeType::ApplicationScope> {
 public:
  TimerService();

  // Refuses a time that has passed. One id can have several actions at different seconds.
  void RegisterAction(const std::string& id, int64_t targetTime, Callback<> action);
  // Removes the earliest action of that id.
  void DeregisterAction(const std::string& id);

 private:
  void TryTriggerRegisteredActions();

  std::map<std::pair<int64_t, std::string>, Callback<>> _actions;  // by time, then by id
  Subscription _secondPassed;
};
}  // namespace game
