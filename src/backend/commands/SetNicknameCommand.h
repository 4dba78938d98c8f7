#pragma once
#include <setNicknameMessage.pb.h>
#include <setNicknameResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Tells the server how the player wants to be called.
class SetNicknameCommand final
    : public CommandOf<pb::SET_NICKNAME_MSG, pb::SetNicknameMessage, pb::SetNicknameResponseMessage> {
 public:
  explicit SetNicknameCommand(const std::string& nickname, Callback<> onSuccess = {}, Callback<> onFail = {});

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<> _onSuccess, _onFail;
};
}  // namespace game
