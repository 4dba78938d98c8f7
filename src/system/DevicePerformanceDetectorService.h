#pragma once
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Service.h"

namespace game {
// Remembers that the stored items of the player were changed from outside the game. The log calls this by a harmless
// name, so that it gives nothing away.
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
