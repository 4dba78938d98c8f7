#pragma once
#include <SuperBall/getSuperBallMessage.pb.h>
#include <SuperBall/getSuperBallResponseMessage.pb.h>
#include <SuperBall/joinSuperBallResponseMessage.pb.h>
#include <SuperBall/setSuperBallStateMessage.pb.h>
#include <SuperBall/setSuperBallStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// The player takes part from now on.
class JoinSuperBallCommand final : public CommandOf<pb::JOIN_SUPER_BALL_MSG, NoBody, pb::JoinSuperBallResponseMessage> {
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // asked again with the next home screen
};

// Asks how far the player has come, on any device.
class GetSuperBallCommand final
    : public CommandOf<pb::GET_SUPER_BALL_MSG, pb::GetSuperBallMessage, pb::GetSuperBallResponseMessage> {
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// Tells the server how far the player has come.
class SetSuperBallStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetSuperBallStateCommand, pb::SET_SUPER_BALL_STATE_MSG,
                             pb::SetSuperBallStateMessage, pb::SetSuperBallStateResponseMessage> {
 public:
  SetSuperBallStateCommand() : StoredCommandOf({.TimeoutInSeconds = 18}) {}
  explicit SetSuperBallStateCommand(const pb::SuperBallState& state) : SetSuperBallStateCommand() {
    *_request.mutable_superballstate() = state;
  }
  std::string Serialize() const override;
  [[nodiscard]] bool Deserialize(const std::string& json) override;
  // Each command tells the whole state.
  bool CanOverride(const PriorityCommand&) const override { return true; }

 private:
  std::span<const StoredField> Fields() const override;  // of the state
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // the command stays stored, and is sent again
};
}  // namespace game
