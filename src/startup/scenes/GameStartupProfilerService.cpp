/*
 * Times the steps of a start and sends them as one analytics event. Each step is a pair of
 * StartProfiling and StopProfiling calls with the same identifier, and the finished ones collect
 * in a list until SendProfilerData reports them and closes the measuring. The steps and the total
 * use the same clock, which leaves out the time without focus.
 */
#include "startup/scenes/GameStartupProfilerService.h"

#include <nlohmann/json.hpp>

#include "analytics/GameAnalytics.h"
#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "system/FocusService.h"

namespace game {
// Since the process started, without the time in the background.
static double FocusedTime() {
  const auto* focus = FocusService::Find();
  // Without a focus service nothing is subtracted, so the clock also works before that service
  // exists.
  return Clock::Instance().RealTime() - (focus ? focus->TotalFocusedOutTime() : 0);
}

void GameStartupProfilerService::Initialize(int initializeCount, double engineStartupTime, double initialSplashTime) {
  _isSent = false;
  _initializationType = initializeCount == 1 ? "cold" : "warm";
  _engineStartupDuration = RoundToMilliseconds(engineStartupTime);
  // Both arguments count from the start of the process, so the splash is their difference: 1.2 and
  // 3.0 give 1.2 for the engine and 1.8 for the splash.
  _initialSplashDuration = RoundToMilliseconds(initialSplashTime - engineStartupTime);
}

void GameStartupProfilerService::StartProfiling(ProfilerIdentifier identifier) {
  if (identifier == ProfilerIdentifier::SkipProfiling) return;
  // If the identifier is already running, try_emplace keeps the first start time and the second
  // call only logs an error.
  if (!_startTimes.try_emplace(identifier, FocusedTime()).second)
    LogManager::LogError(LogTag::StartupProfiler, "Another profiler with the same identifier: {} is already running!",
                         EnumText(identifier));
}
void GameStartupProfilerService::StopProfiling(ProfilerIdentifier identifier) {
  // Once the report is sent, a step that ends late is ignored here and does not log an error.
  if (identifier == ProfilerIdentifier::SkipProfiling || _isSent) return;
  // Taking the entry out of the map frees the identifier, so the same step can be measured again.
  const auto running = _startTimes.extract(identifier);
  if (running.empty())
    return LogManager::LogError(LogTag::StartupProfiler, "No profiling with identifier: {} is running!",
                                EnumText(identifier));
  const double duration = RoundToMilliseconds(FocusedTime() - running.mapped());
  LogManager::LogInfo(LogTag::StartupProfiler, "{} task took {} seconds.", EnumText(identifier), duration);
  _results.emplace_back(identifier, duration);
}

void GameStartupProfilerService::LogResults() const {
  LogManager::LogInfo(LogTag::StartupProfiler, "Startup type: {}, Total startup duration: {}s.", _initializationType,
                      FocusedTime());
}
void GameStartupProfilerService::SendProfilerData() {
  _isSent = true;
  GameAnalytics::Send({.Name = "GameStart", .Data = JsonBaseData().Add("data", Payload::FromText(GetProfilerData()))});
}

std::string GameStartupProfilerService::GetProfilerData() const {
  // Read once, so that the total and the splash duration below refer to the same moment.
  const double now = FocusedTime();
  nlohmann::ordered_json tasks = nlohmann::ordered_json::object();
  // The names are keys: a step measured twice is reported once, with its last duration.
  for (const auto& [identifier, seconds] : _results) tasks[EnumText(identifier)] = seconds;
  return nlohmann::ordered_json{
      {"initialization_type", _initializationType},
      {"total_duration", RoundToMilliseconds(now)},
      {"splash_duration", RoundToMilliseconds(now - (_initialSplashDuration + _engineStartupDuration))},
      {"initial_splash_duration", _initialSplashDuration},
      {"engine_startup_duration", _engineStartupDuration},
      {"tasks", tasks}}
      .dump();
}
}  // namespace game
