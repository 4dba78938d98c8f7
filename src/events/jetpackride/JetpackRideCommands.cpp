/*
 * Turns the two stored ride requests into named fields and hands their answers to
 * JetpackRideEventService. Both use event_id as their identity. An info answer first reaches the
 * service and then settles the overtaking for its event.
 */
#include "events/jetpackride/JetpackRideCommands.h"

#include "events/jetpackride/JetpackRideEventService.h"

namespace game {
STORED_COMMAND(GetJetpackRideInfoCommand);
STORED_COMMAND(SetJetpackRideStateCommand);

std::span<const StoredField> GetJetpackRideInfoCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity}};
  return fields;
}
void GetJetpackRideInfoCommand::OnReply(const Answer& answer) {
  JetpackRideEventService::Instance().OnInfoReceived(answer);
  SetJetpackRideStateCommand::SettleOvertaking(_request.eventid());
}

SetJetpackRideStateCommand::SetJetpackRideStateCommand(int eventId, int progress, int claimState) {
  _request.set_eventid(eventId);
  _request.set_progress(progress);
  _request.set_claimstate(claimState);
}
std::span<const StoredField> SetJetpackRideStateCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"progress", Request::kProgressFieldNumber},
                                           {"claim_state", Request::kClaimStateFieldNumber}};
  return fields;
}
// The request goes along with the status, because the progress or the claims may have changed
// since it was sent. The service compares both with its record.
void SetJetpackRideStateCommand::OnReply(const Answer& answer) {
  JetpackRideEventService::Instance().OnStateAnswered(_request, answer.status());
}
}  // namespace game
