#pragma once
#include <Merge/getMergeInfoMessage.pb.h>
#include <Merge/getMergeInfoResponseMessage.pb.h>
#include <Merge/joinMergeMessage.pb.h>
#include <Merge/joinMergeResponseMessage.pb.h>
#include <Merge/setMergeStateMessage.pb.h>
#include <Merge/setMergeStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
class JoinMergeCommand final
    : public CommandOf<pb::JOIN_MERGE_MSG, pb::JoinMergeMessage, pb::JoinMergeResponseMessage> {
 public:
  explicit JoinMergeCommand(int64_t eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // sent again with the next home screen
};

// Asks how far the player has come, on any of his devices.
class GetMergeInfoCommand final
    : public CommandOf<pb::GET_MERGE_INFO_MSG, pb::GetMergeInfoMessage, pb::GetMergeInfoResponseMessage> {
 public:
  explicit GetMergeInfoCommand(int64_t eventId) { _request.set_eventid(eventId); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // as above
};

// Sends the server all that it stores of the player's event.
class SetMergeStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetMergeStateCommand, pb::SET_MERGE_STATE_MSG,
                             pb::SetMergeStateMessage, pb::SetMergeStateResponseMessage> {
 public:
  SetMergeStateCommand() = default;
  explicit SetMergeStateCommand(const Request& state) { _request = state; }
  int64_t PayingEvent() const override { return _request.eventid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
