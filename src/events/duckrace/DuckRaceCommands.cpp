/*
 * Fills the requests that tell the server of the duck race and hands its answer on the player's
 * standing to DuckRaceEventService. Join and state replies go to the callbacks their senders
 * passed in.
 */
#include "events/duckrace/DuckRaceCommands.h"

#include "events/duckrace/DuckRaceEventService.h"
#include "levels/data/LevelDataService.h"

namespace game {
void GetDuckRaceInfoCommand::OnReply(const Answer& answer) {
  // An answer without info changes nothing, so the race stays as this device has stored it.
  if (answer.has_info()) DuckRaceEventService::Instance().OnInfoMetaReceived(answer.info());
}

JoinDuckRaceCommand::JoinDuckRaceCommand(int eventId, int tryCount, int startLevel, int maxLevel,
                                         Callback<const pb::DuckRaceInfoMeta&> onSuccess, Callback<> onFail)
    : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
  _request.set_eventid(eventId);
  _request.set_trycount(tryCount);
  _request.set_startlevel(startLevel);
  // Adds the data numbers of consecutive levels: start level 41 with `maxLevel` 3 adds those of
  // 41, 42 and 43.
  for (int i = 0; i < maxLevel; ++i) _request.add_levels(LevelDataService::Instance().GetLevelDataNo(startLevel + i));
}

SetDuckRaceStateCommand::SetDuckRaceStateCommand(const DuckRaceMetaEntity& meta, DuckRaceState state, int winnerId,
                                                 Callback<bool> onResult)
    : _onResult(std::move(onResult)) {
  _request.set_eventid(meta.Id);
  _request.set_state(int(state));
  _request.set_stage(meta.Stage);
  _request.set_finishtime(int(meta.TryEndTime));
  _request.set_startlevel(meta.StartLevel);
  _request.set_progress(meta.Progress);
  _request.set_winnerid(winnerId);
}
}  // namespace game
