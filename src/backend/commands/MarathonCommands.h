#pragma once
#include <marathonInfoMessage.pb.h>
#include <marathonInfoResponseMessage.pb.h>
#include <syncMarathonProgressMessage.pb.h>
#include <syncMarathonProgressResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// How far the player has come in a key challenge, on any device.
class GetMarathonInfoCommand final
    : public CommandOf<pb::MARATHON_INFO_MSG, pb::MarathonInfoMessage, pb::MarathonInfoResponseMessage> {
 public:
  using Success = Callback<const pb::MarathonInfoMeta&>;

  GetMarathonInfoCommand(int eventId, Success onSuccess, Callback<> onFail)
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
    _request.set_eventid(eventId);
  }

 private:
  bool IsWhole(const Answer& answer) const override { return answer.has_info(); }
  void OnReply(const Answer& answer) override { _onSuccess(answer.info()); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Success _onSuccess;
  const Callback<> _onFail;
};

// Tells it, together with the inventory.
class SyncMarathonProgressCommand final
    : public CommandOf<pb::SYNC_MARATHON_PROGRESS_MSG, pb::SyncMarathonProgressMessage,
                       pb::SyncMarathonProgressResponseMessage> {
 public:
  SyncMarathonProgressCommand(int eventId, int step, int progress, int64_t multiplierTime, Callback<> onTold)
      : _onTold(std::move(onTold)) {
    _request.set_eventid(eventId);
    _request.set_step(step);
    _request.set_progress(progress);
    _request.set_multipliertime(int(multiplierTime));
  }

 private:
  void OnReply(const Answer&) override { _onTold(); }
  void OnFailure(ReplyReason) override {}  // the inventory is told again, too

  const Callback<> _onTold;
};
}  // namespace game
