#pragma once
#include <dailyBonusInfoMessage.pb.h>
#include <dailyBonusInfoResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "events/dailybonus/DailyBonusService.h"

namespace game {
// Tells the server that the player has won his daily bonus, and hears whether another one waits. If the command gets
// lost, it is sent again whenever the home screen opens.
class DailyBonusInfoCommand final
    : public CommandOf<pb::DAILY_BONUS_INFO_MSG, pb::DailyBonusInfoMessage, pb::DailyBonusInfoResponseMessage> {
 private:
  void FillLate(Request& request) const override {
    request.set_duration(DailyBonusService::Instance().GetClaimDuration());
  }
  void OnReply(const Answer& answer) override {
    DailyBonusService::Instance().UpdateDailyBonusStatus(answer.dailybonus() == 1);
  }
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
