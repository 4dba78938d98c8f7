#pragma once
#include <setDevicePerformanceMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// What the word filter can ban: the player from the chat, or his device. The numbers are the server's.
enum class DevicePerformanceType { None, Chat = 1, Device = 3 };

// Tells the server that the word filter has banned the player.
class SetDevicePerformanceCommand final
    : public StoredCommandOf<PriorityCommandType::SetDevicePerformanceCommand, pb::SET_DEVICE_PERFORMANCE_MSG,
                             pb::SetDevicePerformanceMessage, NoBody> {
 public:
  SetDevicePerformanceCommand() = default;
  SetDevicePerformanceCommand(DevicePerformanceType banType, const std::string& banReason);

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override {}
  void OnFailure(ReplyReason) override;
};
}  // namespace game
