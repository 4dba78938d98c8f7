#pragma once
#include <syncInventoryMessage.pb.h>
#include <syncInventoryResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Tells the server what the player has now. InventoryService::SendInventoryToBackend sends it.
class SyncInventoryCommand final
    : public CommandOf<pb::SYNC_INVENTORY_MSG, pb::SyncInventoryMessage, pb::SyncInventoryResponseMessage> {
 public:
  SyncInventoryCommand(Callback<> onSuccess, Callback<> onFailure);
  // To be called in place of sending the command, if the server knows the inventory already.
  void OnKnown() const { _onSuccess(); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason) override { _onFailure(); }

  const Callback<> _onSuccess, _onFailure;
  mutable std::string _told, _given;  // InventorySync::Snapshot and Given
};
}  // namespace game
