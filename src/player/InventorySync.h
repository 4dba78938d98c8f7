#pragma once
#include <map>
#include <span>
#include <string>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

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
  // While the disk refuses, no event tells its claims: the server would remember them, and a killed game would have
  // forgotten their prizes.
  static bool ArePrizesStored();
  // Puts what others have to tell in front of a request that tells the inventory.
  static void AddOthers(CommandList& commands);
  // True where these would only tell what the server knows, as the inventory that has waited for a full sync. Nothing is
  // sent then: the server would count this phone as the last one that has changed something, and not that which has.
  static bool TrySkip(const CommandList& commands);
  static bool IsAnythingUntold();
  static void OnTold(const std::string& snapshot);
  // It could not be told, and is told again after a while.
  void OnFailed();

  // What nobody gives a second time (ClaimRules::IsGivenOnce). The write that grants it notes it here, together with the
  // bits that it has set in InventoryType::Data, until the server has heard of it.
  static void NoteGiven(std::span<const RewardData> rewards, int marks);
  // All that stands there, in the order in which it was given.
  static std::string Given();
  // The server has heard what stood there when the request was written.
  static void ForgetGiven(const std::string& told);

  // The server's whole inventory is about to take the place of the one that it was `told`.
  void OnFullSync(const card::protobuf::messages::InventoryMetaData& inventory,
                  const std::map<InventoryType, int64_t>& told);
  // Afterwards: what was given and has given way to the other phone's is granted anew.
  void SettleGiven(const card::protobuf::messages::InventoryMetaData& inventory, const std::string& told) const;
  // For IGameLogicListener::OnFullSync: another phone has changed it. Prizes that only this phone knew of are gone then,
  // and what the server says of an event counts in place of our own record (StoredCommandOf::IsOvertaken).
  bool IsOvertaken() const { return _isOvertaken; }
  // A full sync calls the player home, where he gets back what a level has cost that he had begun. Until then nothing is
  // told: the server would count a new phone, which begins with a level, as the one that was played last.
  bool IsHomeOpening();

 private:
  Routine SendLater();

  Task _sending;
  bool _isOvertaken = false, _isHomeOpening = false;
};
}  // namespace game
