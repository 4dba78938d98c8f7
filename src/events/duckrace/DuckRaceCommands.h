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
// Asks how far the player is, on whichever device he played.
class GetDuckRaceInfoCommand final
    : public CommandOf<pb::DUCK_RACE_INFO_MSG, pb::DuckRaceInfoMessage, pb::DuckRaceInfoResponseMessage> {
 public:
  explicit GetDuckRaceInfoCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // what this device has stored counts
};

// Begins a race. The answer names the opponents.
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

// Tells the server how many levels the player has won in the race, or how it has ended.
class SetDuckRaceStateCommand final
    : public CommandOf<pb::SET_DUCK_RACE_STATE_MSG, pb::SetDuckRaceStateMessage, pb::SetDuckRaceStateResponseMessage> {
 public:
  SetDuckRaceStateCommand(const DuckRaceMetaEntity& meta, DuckRaceState state, int winnerId, Callback<bool> onResult);

 private:
  // Any status means that the server has heard the message.
  void OnReply(const Answer&) override { _onResult(true); }
  void OnFailure(ReplyReason) override { _onResult(false); }

  const Callback<bool> _onResult;
};
}  // namespace game
