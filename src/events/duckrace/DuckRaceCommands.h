#pragma once
#include <duckRaceInfoMessage.pb.h>
#include <duckRaceInfoResponseMessage.pb.h>
#include <joinDuckRaceMessage.pb.h>
#include <joinDuckRaceResponseMessage.pb.h>
#include <setDuckRaceStateMessage.pb.h>
#include <setDuckRaceStateResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "database/dao/events/DuckRaceMetaDao.h"

namespace game {
// How far the player is, on any device.
class GetDuckRaceInfoCommand final
    : public CommandOf<pb::DUCK_RACE_INFO_MSG, pb::DuckRaceInfoMessage, pb::DuckRaceInfoResponseMessage> {
 public:
  explicit GetDuckRaceInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // what the device knows counts
};

// He begins a race. The answer says against whom.
class JoinDuckRaceCommand final
    : public CommandOf<pb::JOIN_DUCK_RACE_MSG, pb::JoinDuckRaceMessage, pb::JoinDuckRaceResponseMessage> {
 public:
  // The server chooses opponents by the next `maxLevel` levels.
  JoinDuckRaceCommand(int eventId, int tryCount, int startLevel, int maxLevel,
                      Callback<const pb::DuckRaceInfoMeta&> onSuccess, Callback<> onFail);

 private:
  bool IsWhole(const Answer& answer) const override { return answer.has_info(); }
  void OnReply(const Answer& answer) override { _onSuccess(answer.info()); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<const pb::DuckRaceInfoMeta&> _onSuccess;
  const Callback<> _onFail;
};

// How many levels he has won in it, or how it has ended.
class SetDuckRaceStateCommand final
    : public CommandOf<pb::SET_DUCK_RACE_STATE_MSG, pb::SetDuckRaceStateMessage, pb::SetDuckRaceStateResponseMessage> {
 public:
  SetDuckRaceStateCommand(const DuckRaceMetaEntity& meta, DuckRaceState state, int winnerId, Callback<bool> onResult);

 private:
  // Whatever status the server answers with, it has heard.
  void OnReply(const Answer&) override { _onResult(true); }
  void OnFailure(ReplyReason) override { _onResult(false); }

  const Callback<bool> _onResult;
};
}  // namespace game
