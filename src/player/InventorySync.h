#pragma once
#include <functional>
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
// Keeps track of what the server knows of the inventory. The player may go on with another phone at any time, so what
// the server has not heard is told as soon as possible.
class InventorySync final : public Service<InventorySync, ServiceScopeType::UserDataScope> {
 public:
  // All that the player has, as a text to compare with. OnTold gets the snapshot of a request that was answered.
  static std::string Snapshot();
  // Whether all prizes lie on the disk. If not, no event may tell its claims: the server would remember them, and a
  // killed game would have forgotten their prizes.
  static bool ArePrizesStored();
  // Puts the commands of other features in front of a request that tells the inventory.
  static void AddOthers(CommandList& commands);
  // True if `commands` would only tell what the server knows already, like an inventory that has waited for a full
  // sync. They must not be sent then: the server would take this phone for the last one that has changed something.
  static bool TrySkip(const CommandList& commands);
  static bool IsAnythingUntold();
  static void OnTold(const std::string& snapshot);
  // Called when a request with the inventory goes out. If its answer gets lost, the server refuses all later ones.
  static void OnSent(const std::string& snapshot);
  // Whether the player has changed something that the server cannot have heard, even if an answer got lost.
  static bool IsAnythingUnsent();
  // Runs a change of the inventory that the phone works out by itself, such as a life that has come back. It is told
  // with the next change that the player makes: who only looks at his other phone has not played there last.
  static void ChangeUntold(const std::function<void()>& change);
  // Called when the inventory could not be told. It is told again after a while, and later still if the server fails
  // again.
  void OnFailed();

  // Notes rewards that nobody gives a second time (ClaimRules::IsGivenOnce) until the server has heard of them. Runs in
  // the write that grants them. `marks` are the bits that this write has set in InventoryType::Data.
  static void NoteGiven(std::span<const RewardData> rewards, int marks);
  // All that is noted, in the order in which it was given.
  static std::string Given();
  // Called when the server has heard of what was noted when the request was written.
  static void ForgetGiven(const std::string& told);

  // Called when the server's whole inventory is about to take the place of the one that it was `told`.
  void OnFullSync(const card::protobuf::messages::InventoryMetaData& inventory,
                  const std::map<InventoryType, int64_t>& told);
  // Called afterwards: grants noted rewards anew that were lost to another phone's inventory.
  void SettleGiven(const card::protobuf::messages::InventoryMetaData& inventory, const std::string& told) const;
  // For IGameLogicListener::OnFullSync: whether another phone has changed the inventory. Prizes that only this phone
  // knew of are gone then, and what the server says of an event counts in place of our own record
  // (StoredCommandOf::IsOvertaken).
  bool IsOvertaken() const { return _isOvertaken; }
  // Whether this phone was played last, and only a full sync has told what the player has won there.
  bool IsNewsOfThisPhone() const { return !_isOvertaken && IsAnythingUntold(); }
  // Whether a full sync has called the player home, and the home screen is still opening. There he gets back the life
  // that his level has cost. Only the news of this phone is told before: a new phone begins with a level, and the server
  // would take it for the phone that was played last.
  bool IsHomeOpening();

 private:
  Routine SendLater(double pause);

  Task _sending;
  int _failures = 0;  // of requests, one after the other
  bool _isOvertaken = false, _isHomeOpening = false;
};
}  // namespace game
