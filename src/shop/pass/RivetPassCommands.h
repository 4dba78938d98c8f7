#pragma once
#include <getPassStateMessage.pb.h>
#include <getPassStateResponseMessage.pb.h>
#include <joinPassMessage.pb.h>
#include <joinPassResponseMessage.pb.h>
#include <setPassStateMessage.pb.h>
#include <setPassStateResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// The commands of the season pass. Their answers go to RivetPassEventService.

// Asks what the player has reached in a pass, on any device. When `onEnd` hears that the server knows it, it is stored
// already.
class GetPassStateCommand final
    : public CommandOf<pb::GET_PASS_STATE_MSG, pb::GetPassStateMessage, pb::GetPassStateResponseMessage> {
 public:
  explicit GetPassStateCommand(int passId, Callback<bool> onEnd = {});

 private:
  bool IsWhole(const Answer& answer) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd(false); }
  const Callback<bool> _onEnd;
};

class JoinPassCommand final : public StoredCommandOf<PriorityCommandType::JoinPassCommand, pb::JOIN_PASS_MSG,
                                                     pb::JoinPassMessage, pb::JoinPassResponseMessage> {
 public:
  JoinPassCommand() = default;
  explicit JoinPassCommand(int passId) { _request.set_passid(passId); }

 private:
  std::span<const StoredField> Fields() const override;
  bool IsWhole(const Answer& answer) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // it stays stored, and goes out again
};

// Tells the server the player's whole record of a pass.
class SetPassStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetPassStateCommand, pb::SET_PASS_STATE_MSG, pb::SetPassStateMessage,
                             pb::SetPassStateResponseMessage> {
 public:
  SetPassStateCommand() = default;
  explicit SetPassStateCommand(const struct RivetPassMetaEntity& record);
  int64_t PayingEvent() const override { return _request.passid(); }

 private:
  std::span<const StoredField> Fields() const override;
  // The server numbers the states of a record, and accepts only the one that follows its last.
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
