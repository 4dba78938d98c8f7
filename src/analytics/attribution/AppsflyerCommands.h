#pragma once
#include <Appsflyer/sendAppsflyerEventMessage.pb.h>
#include <Appsflyer/sendAppsflyerEventResponseMessage.pb.h>
#include <Appsflyer/updateDeviceMetadataMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Tells the server by which ids partners know this device, and whether they may learn of its player.
class UpdateDeviceMetadataCommand final
    : public StoredCommandOf<PriorityCommandType::UpdateDeviceMetadataCommand, pb::UPDATE_DEVICE_METADATA_MSG,
                             pb::UpdateDeviceMetadataMessage, NoBody> {
 public:
  explicit UpdateDeviceMetadataCommand(Request request = {});

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason reason) override;
};

// Events that the server passes on to the attribution service. It names those that it has taken.
class SendAppsflyerEventCommand final : public CommandOf<pb::SEND_APPSFLYER_EVENT_MSG, pb::SendAppsflyerEventMessage,
                                                         pb::SendAppsflyerEventResponseMessage> {
 public:
  // `onEnd` is called after a failure, too.
  SendAppsflyerEventCommand(Request request, Callback<> onEnd);

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd(); }

  const Callback<> _onEnd;
};
}  // namespace game
