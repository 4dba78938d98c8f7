#pragma once
#include <MissionCenter/getMissionCenterInfoMessage.pb.h>
#include <MissionCenter/getMissionCenterInfoResponseMessage.pb.h>
#include <MissionCenter/joinMissionCenterMessage.pb.h>
#include <MissionCenter/joinMissionCenterResponseMessage.pb.h>
#include <MissionCenter/setMissionCenterStateMessage.pb.h>
#include <MissionCenter/setMissionCenterStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Tells the server that the player takes part from now on.
class JoinMissionCenterCommand final : public CommandOf<pb::JOIN_MISSION_CENTER_MSG, pb::JoinMissionCenterMessage,
                                                        pb::JoinMissionCenterResponseMessage> {
 public:
  explicit JoinMissionCenterCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // sent again when the home screen opens next
};

// Asks how far the player is, on whichever device he played.
class GetMissionCenterInfoCommand final
    : public CommandOf<pb::GET_MISSION_CENTER_INFO_MSG, pb::GetMissionCenterInfoMessage,
                       pb::GetMissionCenterInfoResponseMessage> {
 public:
  explicit GetMissionCenterInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// Tells the server the player's whole state in the event.
class SetMissionCenterStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetMissionCenterStateCommand, pb::SET_MISSION_CENTER_STATE_MSG,
                             pb::SetMissionCenterStateMessage, pb::SetMissionCenterStateResponseMessage> {
 public:
  SetMissionCenterStateCommand() = default;
  explicit SetMissionCenterStateCommand(const Request& state) { _request = state; }
  int64_t PayingEvent() const override { return _request.eventid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the command stays stored, and is sent again
};
}  // namespace game
