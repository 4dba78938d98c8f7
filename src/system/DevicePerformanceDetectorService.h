#pragma once
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Service.h"

namespace game {
// Detects cheating, not slow devices: it remembers that the stored items of the player were changed from outside the
// game. Its name and its log line are harmless, so that they give nothing away.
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
