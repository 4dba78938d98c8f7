#pragma once
#include <pingRequestMessage.pb.h>
#include <pingResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Asks the server how things stand. The answer sets the clock, bans the player or lets him in again, and brings the
// rules for updates, new terms of service, the player's location and the remote configuration.
class PingCommand final : public CommandOf<pb::PING_MSG, pb::PingRequestMessage, pb::PingResponseMessage> {
 public:
  // A failed ping is sent once more, as its first retry.
  explicit PingCommand(int retryCount = 0);

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason reason) override;

  const int _retryCount;
};
}  // namespace game
