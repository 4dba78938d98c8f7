/*
 * Turns the server's answers about the space trip into calls on SpaceTripEventService. IsWhole
 * first tells whether an answer carries the data that its status calls for, and OnReply then picks
 * the service method by status. The join and state commands also list the request fields to be
 * stored, and a stored state gets its sync id renewed through FillLate.
 */
#include "events/spacetrip/SpaceTripCommands.h"

#include "events/spacetrip/SpaceTripEventService.h"

namespace game {
STORED_COMMAND(JoinSpaceTripCommand);
STORED_COMMAND(SetSpaceTripStateCommand);

namespace {
namespace Info {
constexpr int Success = 0, NotJoined = 2, FullSync = 3;
}
namespace Join {
constexpr int Success = 0, FirstInLifetime = 1, AlreadyJoined = 2;
}
namespace State {
constexpr int Success = 0, NeedSync = 1, NeedFullSync = 2;
}
}  // namespace

bool GetSpaceTripInfoCommand::IsWhole(const Answer& answer) const {
  // NotJoined is complete without metadata, whereas Success or FullSync without it is not, as
  // OnReply would hand on an empty record.
  return answer.has_metadata() || (answer.status() != Info::Success && answer.status() != Info::FullSync);
}
void GetSpaceTripInfoCommand::OnReply(const Answer& answer) {
  auto& event = SpaceTripEventService::Instance();
  if (answer.status() == Info::Success || answer.status() == Info::FullSync)
    event.OnInfoReceived(answer.metadata(), answer.status() == Info::FullSync, _changeCount);
  else if (answer.status() == Info::NotJoined && event.CurrentEventId() == _request.eventid())
    event.OnNotJoined();
  // Comes last, because OnInfoReceived still asks whether the event is overtaken. It also settles
  // the matter for answers that never reach that method, such as NotJoined.
  SetSpaceTripStateCommand::SettleOvertaking(_request.eventid());
}

std::span<const StoredField> JoinSpaceTripCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity}};
  return fields;
}
bool JoinSpaceTripCommand::IsWhole(const Answer& answer) const {
  // A status outside 0 to 2 needs no metadata, since OnReply ignores it.
  return answer.has_metadata() || answer.status() < Join::Success || answer.status() > Join::AlreadyJoined;
}
void JoinSpaceTripCommand::OnReply(const Answer& answer) {
  // Status 0 is a new join, 1 a new join that is also the first in the player's lifetime, and 2
  // neither of them.
  if (answer.status() >= Join::Success && answer.status() <= Join::AlreadyJoined)
    SpaceTripEventService::Instance().OnJoined(answer.metadata(), answer.status() != Join::AlreadyJoined,
                                               answer.status() == Join::FirstInLifetime);
}

std::span<const StoredField> SetSpaceTripStateCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"progress", Request::kProgressFieldNumber},
                                           {"ball_count", Request::kBallCountFieldNumber},
                                           {"claim_state", Request::kClaimStateFieldNumber},
                                           {"level_win_streak", Request::kLevelWinStreakFieldNumber},
                                           {"sync_id", Request::kSyncIdFieldNumber}};
  return fields;
}
// The server would refuse a stored command with an outdated sync id.
void SetSpaceTripStateCommand::FillLate(Request& request) const {
  const auto meta = SpaceTripMetaDao::Instance().GetMetaEntity(int(request.eventid()));
  // Without a stored entity, or with a sync id of -1, the request keeps the id it was stored with.
  if (meta && meta->SyncId != -1) request.set_syncid(meta->SyncId);
}
void SetSpaceTripStateCommand::OnReply(const Answer& answer) {
  auto& event = SpaceTripEventService::Instance();
  if (answer.status() == State::Success)
    event.OnStateStored(_request.eventid(), answer.syncid());
  else if (answer.status() == State::NeedSync || answer.status() == State::NeedFullSync)
    event.OnStateRefused();
}
}  // namespace game
