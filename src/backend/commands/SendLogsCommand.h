#pragma once
#include <sendLogsMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Brings the packed log files to the server: see LogUtils::SendLogs.
class SendLogsCommand final : public CommandOf<pb::SEND_LOGS_MSG, pb::SendLogsMessage, NoBody> {
 public:
  // The server files them under this name. `onArrived` is called when it has them.
  SendLogsCommand(const std::string& fileName, const std::string& description, Callback<> onArrived = {});

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason) override {}

  Callback<> _onArrived;
};
}  // namespace game
