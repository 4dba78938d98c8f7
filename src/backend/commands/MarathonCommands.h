#pragma once
#include <marathonInfoMessage.pb.h>
#include <marathonInfoResponseMessage.pb.h>
#include <syncMarathonProgressMessage.pb.h>
#include <syncMarathonProgressResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "database/dao/events/MarathonMetaDao.h"

namespace game {
// Asks how far the player has come in a key challenge, on any device.
class GetMarathonInfoCommand final
    : public CommandOf<pb::MARATHON_INFO_MSG, pb::MarathonInfoMessage, pb::MarathonInfoResponseMessage> {
 public:
  using Success = Callback<const pb::MarathonInfoMeta&>;

  GetMarathonInfoCommand(int eventId, Success onSuccess, Callback<> onFail)
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
    _request.set_eventid(eventId);
  }

 private:
  void OnReply(const Answer& answer) override { _onSuccess(answer.info()); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Success _onSuccess;
  const Callback<> _onFail;
};

// Tells how far the player has come, together with the inventory.
class SyncMarathonProgressCommand final
    : public CommandOf<pb::SYNC_MARATHON_PROGRESS_MSG, pb::SyncMarathonProgressMessage,
                       pb::SyncMarathonProgressResponseMessage> {
 public:
  SyncMarathonProgressCommand(MarathonMetaDao::Row meta, Callback<const MarathonMetaEntity&> onTold)
      : _meta(std::move(meta)), _onTold(std::move(onTold)) {}

 private:
  // The progress must be as new as the inventory: while the command has waited, the player may have won more, or
  // another phone was found to be ahead.
  void FillLate(Request& request) const override {
    _told = *_meta;
    request.set_eventid(_told.Id);
    request.set_step(_told.Step);
    request.set_progress(_told.Progress);
    request.set_multipliertime(int(_told.MultiplierTime));
  }
  void OnReply(const Answer&) override { _onTold(_told); }
  void OnFailure(ReplyReason) override {}  // it is sent again, together with the inventory

  const MarathonMetaDao::Row _meta;
  const Callback<const MarathonMetaEntity&> _onTold;
  mutable MarathonMetaEntity _told;
};
}  // namespace game
