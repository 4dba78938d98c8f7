#pragma once
#include <getJetpackRideInfoMessage.pb.h>
#include <getJetpackRideInfoResponseMessage.pb.h>
#include <setJetpackRideStateMessage.pb.h>
#include <setJetpackRideStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Both commands are stored, and may be answered only after the game was started anew. So their answers go straight to
// JetpackRideEventService.

// Joins the ride, or asks how far the player has come in it on any device.
class GetJetpackRideInfoCommand final
    : public StoredCommandOf<PriorityCommandType::GetJetpackRideInfoCommand, pb::GET_JETPACK_RIDE_INFO_MSG,
                             pb::GetJetpackRideInfoMessage, pb::GetJetpackRideInfoResponseMessage> {
 public:
  GetJetpackRideInfoCommand() = default;
  explicit GetJetpackRideInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the command stays stored, and is sent again
};

// Tells the server how far the player has come, and what he has claimed.
class SetJetpackRideStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetJetpackRideStateCommand, pb::SET_JETPACK_RIDE_STATE_MSG,
                             pb::SetJetpackRideStateMessage, pb::SetJetpackRideStateResponseMessage> {
 public:
  SetJetpackRideStateCommand() = default;
  SetJetpackRideStateCommand(int eventId, int progress, int claimState);
  int64_t PayingEvent() const override { return _request.eventid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
