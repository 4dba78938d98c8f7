/*
 * Times a change of scenes and its steps, and sends the result as one event. BeginSceneChange
 * starts the total stopwatch, each SceneChangeTimer adds its result when it is destroyed, and
 * CompleteSceneChange reports them all. The stopwatch also serves as the sign that a change is
 * being measured.
 */
#include "analytics/SceneChangeProfilerService.h"

#include <nlohmann/json.hpp>

#include "analytics/GameAnalytics.h"
#include "analytics/RecordSources.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"

namespace game {
void SceneChangeProfilerService::BeginSceneChange(SceneEnum from, SceneEnum to) {
  _results.clear();
  _total = nullptr;
  // The old stopwatch is gone by now, so timers and CompleteSceneChange do nothing during this
  // change.
  if (from == SceneEnum::Splash) return;
  _from = from;
  _to = to;
  ++_sceneChangeCount;
  _total = std::make_unique<FocusAwareStopwatch>();
}

SceneChangeTimer::SceneChangeTimer(SceneChangeTask task, std::string part)
    : _task(task), _part(std::move(part)), _change(SceneChangeProfilerService::Instance()._sceneChangeCount) {}
SceneChangeTimer::~SceneChangeTimer() {
  auto* service = SceneChangeProfilerService::Find();
  // A timer begun in change 3 that ends in change 4 finds another count and is dropped.
  if (!service || !service->IsProfiling() || service->_sceneChangeCount != _change) return;
  service->_results.push_back({_task, _part, RoundToMilliseconds(_stopwatch.ElapsedSeconds())});
}

void SceneChangeProfilerService::CompleteSceneChange() {
  if (!_total) return;
  const double seconds = RoundToMilliseconds(_total->ElapsedSeconds());
  LogManager::LogInfo(LogTag::Scene, "Scene change {} to {} took {}s.", EnumText(_from), EnumText(_to), seconds);
  Payload data = JsonBaseData().Add("scene_change_count", _sceneChangeCount).Add("tasks", Payload::FromText(Report()));
  if (const Payload events = ActiveEventSource::GetActiveEvents(); !events.IsEmpty()) data.Add("active_events", events);
  // The product can lie just below a whole number, which a bare cast would cut down by one
  // millisecond.
  GameAnalytics::Send({.Name = "SceneChange",
                       .Value = int(RoundHalfEven(seconds * 1000)),
                       .Text1 = EnumName(_from),
                       .Text2 = EnumName(_to),
                       .Data = std::move(data)});
  LogManager::LogTrace(LogTag::Scene, "{}", Report());
  _total = nullptr;
}

// Gives {"LevelCreate": 0.12}, or {"LevelCreate": {"part": 0.12}} for a named part. A task must be
// timed either whole or by parts, since a number cannot hold keys. A repeated entry replaces the
// earlier one.
std::string SceneChangeProfilerService::Report() const {
  nlohmann::ordered_json report = nlohmann::ordered_json::object();
  for (const auto& [task, part, seconds] : _results) {
    auto& entry = report[EnumText(task)];
    (part.empty() ? entry : entry[part]) = seconds;
  }
  return report.dump();
}
}  // namespace game
