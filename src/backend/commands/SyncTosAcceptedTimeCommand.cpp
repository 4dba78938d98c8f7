/*
 * Carries the id of the terms and the time of acceptance to the server as a stored command, and
 * logs how that went.
 */
#include "backend/commands/SyncTosAcceptedTimeCommand.h"

#include "foundation/logging/LogManager.h"

namespace game {
STORED_COMMAND(SyncTosAcceptedTimeCommand);

SyncTosAcceptedTimeCommand::SyncTosAcceptedTimeCommand(int tosId, int64_t acceptedTime) {
  _request.set_tosid(tosId);
  _request.set_acceptedtime(acceptedTime);
}

std::span<const StoredField> SyncTosAcceptedTimeCommand::Fields() const {
  // The array is static, so the returned span stays valid after the call. Only tos_id is marked as
  // Identity.
  static constexpr StoredField fields[] = {{"tos_id", Request::kTosIdFieldNumber, StoredField::Identity},
                                           {"accepted_time", Request::kAcceptedTimeFieldNumber}};
  return fields;
}

void SyncTosAcceptedTimeCommand::OnReply(const Answer&) {
  LogManager::LogInfo(LogTag::Backend, "Terms of service update accepted time successfully synced.");
}
void SyncTosAcceptedTimeCommand::OnFailure(ReplyReason) {
  LogManager::LogWarning(LogTag::Backend, "Terms of service update accepted time sync failed");
}
}  // namespace game
