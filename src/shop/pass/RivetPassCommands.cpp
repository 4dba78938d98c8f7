/*
 * Asks the server for the state of a season pass, joins a pass and stores the player's record
 * there. Each command fills its request when it is created, and hands the reply to
 * RivetPassEventService together with the pass id of that request. The field lists describe the
 * requests of the two stored commands.
 */
#include "shop/pass/RivetPassCommands.h"

#include "shop/pass/RivetPassEventService.h"

namespace game {
STORED_COMMAND(JoinPassCommand);
STORED_COMMAND(SetPassStateCommand);

GetPassStateCommand::GetPassStateCommand(int passId, Callback<bool> onEnd) : _onEnd(std::move(onEnd)) {
  _request.set_passid(passId);
}
bool GetPassStateCommand::IsWhole(const Answer& answer) const {
  // Status 0 promises the state, so such an answer without it is not whole. Other statuses need no
  // data.
  return answer.status() != 0 || answer.has_statemetadata();
}
void GetPassStateCommand::OnReply(const Answer& answer) {
  // The service takes in the state before anything else happens, so the callback at the end
  // already finds it there. A status other than 0 reaches the callback as false, just like a
  // failure.
  RivetPassEventService::Instance().OnStateReceived(_request.passid(), answer);
  SetPassStateCommand::SettleOvertaking(_request.passid());
  _onEnd(answer.status() == 0);
}

std::span<const StoredField> JoinPassCommand::Fields() const {
  // The returned span only points to this array, so the array must be static to outlive the call.
  static constexpr StoredField fields[] = {{"pass_id", Request::kPassIdFieldNumber, StoredField::Identity}};
  return fields;
}
bool JoinPassCommand::IsWhole(const Answer& answer) const {
  // Statuses 0, 1 and 2 must bring the state: 1 without it is not whole, but 3 is.
  return answer.status() < 0 || answer.status() > 2 || answer.has_statemetadata();
}
void JoinPassCommand::OnReply(const Answer& answer) {
  RivetPassEventService::Instance().OnJoined(_request.passid(), answer);
}

// Copies the record as it is now. Later changes to it do not reach this request, except for the
// sync id, which FillLate renews.
SetPassStateCommand::SetPassStateCommand(const RivetPassMetaEntity& record) {
  _request.set_passid(record.Id);
  _request.set_progress(record.TotalProgress);
  _request.set_freeclaimstate(record.FreeClaimStates);
  _request.set_passclaimstate(record.PremiumClaimStates);
  _request.set_passactivated(record.IsPremium);
  _request.set_syncid(record.SyncId);
}
std::span<const StoredField> SetPassStateCommand::Fields() const {
  static constexpr StoredField fields[] = {{"pass_id", Request::kPassIdFieldNumber, StoredField::Identity},
                                           {"progress", Request::kProgressFieldNumber},
                                           {"free_claim_state", Request::kFreeClaimStateFieldNumber},
                                           {"pass_claim_state", Request::kPassClaimStateFieldNumber},
                                           {"pass_activated", Request::kPassActivatedFieldNumber},
                                           {"sync_id", Request::kSyncIdFieldNumber}};
  return fields;
}
void SetPassStateCommand::FillLate(Request& request) const {
  // The number may have moved on since the command was created. If the record is gone, the request
  // keeps the number it has.
  if (const auto record = RivetPassMetaDao::Instance().GetMetaEntity(request.passid()))
    request.set_syncid(record->SyncId);
}
void SetPassStateCommand::OnReply(const Answer& answer) {
  // The service gets the whole request, so it can tell which progress and claims the answer refers
  // to.
  RivetPassEventService::Instance().OnStateStored(_request, answer);
}
}  // namespace game
