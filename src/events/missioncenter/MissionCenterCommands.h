#pragma once
#include <MissionCenter/getMissionCenterInfoMessage.pb.h>
#include <MissionCenter/getMissionCenterInfoResponseMessage.pb.h>
#include <MissionCenter/joinMissionCenterMessage.pb.h>
#include <MissionCenter/joinMissionCenterResponseMessage.pb.h>
#include <MissionCenter/setMissionCenterStateMessage.pb.h>
#include <MissionCenter/setMissionCenterStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// The player takes part from now on.
class JoinMissionCenterCommand final : public CommandOf<pb::JOIN_MISSION_CENTER_MSG, pb::JoinMissionCenterMessage,
                                                        pb::JoinMissionCenterResponseMessage> {
 public:
  explicit JoinMissionCenterCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // asked again with the next home screen
};

// How far he is with it, on any device.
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

// Tells the server all that it keeps of a player.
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
  void OnFailure(ReplyReason) override {}  // it stays stored, and goes out again
};
}  // namespace game
