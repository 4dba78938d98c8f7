#pragma once
#include <array>
#include <memory>

#include "foundation/scopes/Service.h"
#include "ui/flow/FlowTaskLane.h"

namespace game {
// The lanes of flow tasks, one for each kind of scene. They outlive the scenes, so that tasks can be lined up for one
// that is not open yet:
//   FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Register(std::make_shared<WelcomeFlowTask>(), {});
class FlowTaskService final : public Service<FlowTaskService, ServiceScopeType::ApplicationScope> {
 public:
  FlowTaskLane& Lane(FlowTaskLaneType type) { return *_lanes.at(size_t(type) - 1); }

  // Raised each time a task has joined a lane, and when a lane has dropped some at its start.
  Event<FlowTaskLaneType> OnFlowTaskRegisteredToLane;
  // Writes a snapshot of every lane to the log.
  void Log() const {
    for (const auto& lane : _lanes) lane->Log();
  }

 private:
  const std::array<std::unique_ptr<FlowTaskLane>, 3> _lanes{
      std::make_unique<FlowTaskLane>(FlowTaskLaneType::Gameplay),
      std::make_unique<FlowTaskLane>(FlowTaskLaneType::MainScene),
      std::make_unique<FlowTaskLane>(FlowTaskLaneType::RescueLevel)};
};
}  // namespace game
