#pragma once
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Service.h"

namespace game {
// Remembers that somebody has changed the player's things from outside. The log keeps to a harmless name.
class DevicePerformanceDetectorService final
    : public Service<DevicePerformanceDetectorService, ServiceScopeType::GeneralApplicationScope> {
 public:
  void OnDevicePerformanceChanged() {
    LogManager::LogInfo(LogTag::Device, "Anomaly at device performance detected.");
    _isAnomalyAtPerformanceDetected = true;
  }
  bool IsAnomalyAtPerformanceDetected() const { return _isAnomalyAtPerformanceDetected; }

 private:
  bool _isAnomalyAtPerformanceDetected = false;
};
}  // namespace game
