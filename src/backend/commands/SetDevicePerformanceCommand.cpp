#include "backend/commands/SetDevicePerformanceCommand.h"

#include "foundation/logging/LogManager.h"

namespace game {
STORED_COMMAND(SetDevicePerformanceCommand);

SetDevicePerformanceCommand::SetDevicePerformanceCommand(DevicePerformanceType banType, const std::string& banReason) {
  _request.set_deviceperformancetype(int(banType));
  _request.set_deviceperformancereason(banReason);
}
std::span<const StoredField> SetDevicePerformanceCommand::Fields() const {
  static constexpr StoredField fields[] = {{"device_performance_type", Request::kDevicePerformanceTypeFieldNumber},
                                           {"device_performance_reason", Request::kDevicePerformanceReasonFieldNumber}};
  return fields;
}
void SetDevicePerformanceCommand::OnFailure(ReplyReason) {
  LogManager::LogError(LogTag::Device, "SetDevicePerformanceCommand failed");
}
}  // namespace game
