#pragma once
#include <TreasureCave/getTreasureCaveInfoMessage.pb.h>
#include <TreasureCave/getTreasureCaveInfoResponseMessage.pb.h>
#include <TreasureCave/joinTreasureCaveChallengeMessage.pb.h>
#include <TreasureCave/joinTreasureCaveChallengeResponseMessage.pb.h>
#include <TreasureCave/joinTreasureCaveMessage.pb.h>
#include <TreasureCave/joinTreasureCaveResponseMessage.pb.h>
#include <TreasureCave/setTreasureCaveMessage.pb.h>
#include <TreasureCave/setTreasureCaveResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
struct TreasureCaveMetaEntity;

// All answers tell how far the player has come, and go to TreasureCaveEventService.

// The player takes part in the event from now on.
class JoinTreasureCaveCommand final
    : public CommandOf<pb::JOIN_TREASURE_CAVE_MSG, pb::JoinTreasureCaveMessage, pb::JoinTreasureCaveResponseMessage> {
 public:
  explicit JoinTreasureCaveCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // asked again with the next home screen
};

// Asks how far the player has come, on any device.
class GetTreasureCaveInfoCommand final
    : public CommandOf<pb::GET_TREASURE_CAVE_INFO_MSG, pb::GetTreasureCaveInfoMessage,
                       pb::GetTreasureCaveInfoResponseMessage> {
 public:
  explicit GetTreasureCaveInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// The player enters the cave. The server decides how much time he has.
class JoinTreasureCaveChallengeCommand final
    : public CommandOf<pb::JOIN_TREASURE_CAVE_CHALLENGE_MSG, pb::JoinTreasureCaveChallengeMessage,
                       pb::JoinTreasureCaveChallengeResponseMessage> {
 public:
  JoinTreasureCaveChallengeCommand(int eventId, Callback<> onSuccess, Callback<> onFail)
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
    _request.set_eventid(eventId);
  }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<> _onSuccess, _onFail;
};

// Tells the server how far the player is.
class SetTreasureCaveCommand final
    : public StoredCommandOf<PriorityCommandType::SetTreasureCaveCommand, pb::SET_TREASURE_CAVE_MSG,
                             pb::SetTreasureCaveMessage, pb::SetTreasureCaveResponseMessage> {
 public:
  SetTreasureCaveCommand() = default;
  explicit SetTreasureCaveCommand(const TreasureCaveMetaEntity& state);
  int64_t PayingEvent() const override { return _request.eventid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;
};
}  // namespace game
