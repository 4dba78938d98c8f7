/*
 * Sends the inventory to the server and keeps in _told and _given the state as it was when the
 * request was written.
 */
#include "backend/commands/SyncInventoryCommand.h"

#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"

namespace game {
SyncInventoryCommand::SyncInventoryCommand(Callback<> onSuccess, Callback<> onFailure)
    : _onSuccess(std::move(onSuccess)), _onFailure(std::move(onFailure)) {}

void SyncInventoryCommand::FillLate(Request& request) const {
  *request.mutable_inventory() = InventoryService::Instance().GetInventoryMetaData();
  _told = InventorySync::Snapshot();
  _given = InventorySync::Given();
  InventorySync::OnSent(_told);
}
void SyncInventoryCommand::OnReply(const Answer&) {
  LogManager::LogInfo(LogTag::Backend, "Sync inventory reply arrived.");
  // Works with the kept copies, since the player may have won or spent something while the request
  // was under way.
  InventorySync::OnTold(_told);
  InventorySync::ForgetGiven(_given);
  _onSuccess();
}
}  // namespace game
