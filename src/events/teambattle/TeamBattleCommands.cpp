#include "events/teambattle/TeamBattleCommands.h"

#include "events/teambattle/TeamBattleEventService.h"

namespace game {
STORED_COMMAND(SetTeamBattleProgressCommand);

int GetTeamBattleSyncId(int64_t eventId) {
  const auto meta = TeamBattleMetaDao::Instance().GetMetaEntity(int(eventId));
  return meta ? meta->SyncId : -1;
}

SetTeamBattleProgressCommand::SetTeamBattleProgressCommand(int64_t eventId, int progress, bool isWaitingForTutorial) {
  _request.set_eventid(eventId);
  _request.set_progress(progress);
  _request.set_iswaitingfortutorial(isWaitingForTutorial);
}
std::span<const StoredField> SetTeamBattleProgressCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"progress", Request::kProgressFieldNumber}};
  return fields;
}
void SetTeamBattleProgressCommand::OnReply(const Answer& answer) {
  TeamBattleEventService::Instance().OnProgressStored(answer);
}
}  // namespace game
