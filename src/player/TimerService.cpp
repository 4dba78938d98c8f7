#include "player/TimerService.h"

#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"

namespace game {
TimerService::TimerService()
    : _secondPassed(TimeService::Instance().OnSecondPass.Subscribe({this, [this] { TryTriggerRegisteredActions(); }})) {
}

void TimerService::RegisterAction(const std::string& id, int64_t targetTime, Callback<> action) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  if (targetTime < now)
    return LogManager::LogWarning(LogTag::Timer,
                                  "Timer did not set, target time is before current time! Target: {} - Current {}",
                                  targetTime, now);
  if (_actions.try_emplace({targetTime, id}, std::move(action)).second)
    LogManager::LogInfo(LogTag::Timer, "Timer set for {}s with id: {}", targetTime - now, id);
  else
    LogManager::LogInfo(LogTag::Timer, "Timer already set for action with id: {}", id);
}

void TimerService::DeregisterAction(const std::string& id) {
  const auto found = std::ranges::find_if(_actions, [&](const auto& entry) { return entry.first.second == id; });
  if (found == _actions.end())
    return LogManager::LogTrace(LogTag::Timer, "Timer {} searched to remove but not found ", id);
  _actions.erase(found);
  LogManager::LogTrace(LogTag::Timer, "Timer {} searched and removed", id);
}

void TimerService::TryTriggerRegisteredActions() {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  while (!_actions.empty() && _actions.begin()->first.first <= now) {
    const auto due = _actions.extract(_actions.begin());  // removed first, so that it cannot fail twice
    due.mapped()();
    LogManager::LogInfo(LogTag::Timer, "Action with id: {} is invoked.", due.key().second);
  }
}
}  // namespace game
