#pragma once
#include <syncTosAcceptedTimeMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Tells the server when the player has seen or accepted new terms of service.
class SyncTosAcceptedTimeCommand final
    : public StoredCommandOf<PriorityCommandType::SyncTosAcceptedTimeCommand, pb::SYNC_TOS_ACCEPTED_TIME_MSG,
                             pb::SyncTosAcceptedTimeMessage, NoBody> {
 public:
  SyncTosAcceptedTimeCommand() = default;
  // The time is in Unix milliseconds.
  SyncTosAcceptedTimeCommand(int tosId, int64_t acceptedTime);

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason) override;
};
}  // namespace game
