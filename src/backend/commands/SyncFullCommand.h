#pragma once
#include <syncFullMessage.pb.h>
#include <syncFullResponseMessage.pb.h>

#include "backend/CommandGroup.h"
#include "backend/CommandOf.h"
#include "player/InventoryType.h"

namespace game {
// The server's state of the player takes the place of ours, and the home screen opens anew with it. Only
// GameBackendService::RequestFullSync sends it.
class SyncFullCommand final : public CommandOf<pb::SYNC_FULL_MSG, pb::SyncFullMessage, pb::SyncFullResponseMessage> {
 public:
  // `onScopeCreated` is called when the new home screen is about to be built.
  explicit SyncFullCommand(Callback<> onScopeCreated = {});
  // Whether there is anything that the server has not heard.
  static bool IsFullSyncNeeded();
  // Whether the group holds a full sync.
  static bool IsIn(const CommandGroup& group);

 private:
  void FillLate(Request& request) const override;
  bool IsWhole(const Answer& answer) const override { return answer.has_inventory(); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;

  const Callback<> _onScopeCreated;
  // The state when the request was written: what the player had, and whether this phone had yet to hear from the
  // server.
  mutable std::map<InventoryType, int64_t> _told;
  mutable std::string _given;  // InventorySync::Given
  mutable bool _isNewPhone = false;
};
}  // namespace game
