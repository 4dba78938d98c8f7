#pragma once
#include <loginRequestMessage.pb.h>
#include <loginResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// The id by which the server recognises this device at the next login.
std::string AutoLoginId();

// Makes this device known to the server, which says who plays on it. Only GameBackendService sends it, while it knows
// no player.
class LoginCommand final : public CommandOf<pb::LOGIN_MSG, pb::LoginRequestMessage, pb::LoginResponseMessage> {
 private:
  void FillLate(Request& request) const override;
  bool IsWhole(const Answer& answer) const override { return answer.user().userid() > 0; }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;
};
}  // namespace game
