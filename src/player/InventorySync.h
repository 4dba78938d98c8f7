#pragma once
#include <map>
#include <string>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "player/InventoryType.h"

namespace card::protobuf::messages {
class InventoryMetaData;
}

namespace game {
// What the server knows of the inventory. The player may go on with another phone at any time, so what the server has
// not heard is told as soon as there is a way.
class InventorySync final : public Service<InventorySync, ServiceScopeType::UserDataScope> {
 public:
  // All that the player has, as a text to compare with. OnTold hears what stood in a request that was answered.
  static std::string Snapshot();
  // Puts what others have to tell in front of a request that tells the inventory.
  static void AddOthers(CommandList& commands);
  static bool IsAnythingUntold();
  static void OnTold(const std::string& snapshot);
  // It could not be told, and is told again after a while.
  void OnFailed();

  // The server's whole inventory is about to take the place of the one that it was `told`.
  void OnFullSync(const card::protobuf::messages::InventoryMetaData& inventory,
                  const std::map<InventoryType, int64_t>& told);
  // For IGameLogicListener::OnFullSync: another phone has changed it. Prizes that only this phone knew of are gone then,
  // and what the server says of an event counts in place of our own record (StoredCommandOf::IsOvertaken).
  bool IsOvertaken() const { return _isOvertaken; }

 private:
  Routine SendLater();

  Task _sending;
  bool _isOvertaken = false;
};
}  // namespace game
