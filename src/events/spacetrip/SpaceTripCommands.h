#pragma once
#include <getSpaceTripInfoMessage.pb.h>
#include <getSpaceTripInfoResponseMessage.pb.h>
#include <joinSpaceTripMessage.pb.h>
#include <joinSpaceTripResponseMessage.pb.h>
#include <setSpaceTripStateMessage.pb.h>
#include <setSpaceTripStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Asks the server how far the player has come in a space trip, on any device.
class GetSpaceTripInfoCommand final
    : public CommandOf<pb::GET_SPACE_TRIP_INFO_MSG, pb::GetSpaceTripInfoMessage, pb::GetSpaceTripInfoResponseMessage> {
 public:
  // `changeCount` is passed on to OnInfoReceived with the answer.
  GetSpaceTripInfoCommand(int64_t eventId, int changeCount) : _changeCount(changeCount) {
    _request.set_eventid(eventId);
  }

 private:
  bool IsWhole(const Answer& answer) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // asked again with the next home screen

  const int _changeCount;
};

// The player takes part from now on.
class JoinSpaceTripCommand final
    : public StoredCommandOf<PriorityCommandType::JoinSpaceTripCommand, pb::JOIN_SPACE_TRIP_MSG,
                             pb::JoinSpaceTripMessage, pb::JoinSpaceTripResponseMessage> {
 public:
  JoinSpaceTripCommand() = default;
  explicit JoinSpaceTripCommand(int64_t eventId) { _request.set_eventid(eventId); }

 private:
  std::span<const StoredField> Fields() const override;
  bool IsWhole(const Answer& answer) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the command stays stored, and is sent again
};

// Tells the server the player's whole state in the event.
class SetSpaceTripStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetSpaceTripStateCommand, pb::SET_SPACE_TRIP_STATE_MSG,
                             pb::SetSpaceTripStateMessage, pb::SetSpaceTripStateResponseMessage> {
 public:
  SetSpaceTripStateCommand() = default;
  explicit SetSpaceTripStateCommand(const Request& state) { _request = state; }
  int64_t PayingEvent() const override { return _request.eventid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
