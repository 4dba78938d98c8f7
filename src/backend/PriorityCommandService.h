#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
class PriorityCommand;
enum class PriorityCommandType;

// Keeps the stored commands of the player who is signed in. It is made anew with his data, and then takes up what an
// earlier run of the game has left.
class PriorityCommandService final : public Service<PriorityCommandService, ServiceScopeType::UserDataScope> {
 public:
  PriorityCommandService();

  // Stores the command and deletes the stored commands that it replaces. A command that is stored already stays as it
  // is.
  void Register(const std::shared_ptr<PriorityCommand>& command);
  // Deletes the stored command, because the server has accepted it.
  void Deregister(const PriorityCommand& command);
  // Puts all stored commands that are not being sent yet in front of the commands of a request. Commands of paying
  // events (PriorityCommand::PayingEvent) are added only if the server knows the whole inventory; until then they
  // travel with it. They are never added to a ping or a full sync.
  void InsertPriorityCommands(CommandList& commands) const;
  CommandList PayingCommands() const;
  void SendPayingCommands() const;
  bool IsPaying(const Command& command) const;

  // A full sync tells the inventory without the claims. If another phone's inventory takes its place, the prizes that
  // ours held are gone, and their claims are never told. From then on the server's record of those events counts in
  // place of ours, and until it is stored, no claims of these events are told. Features ask for the state of their
  // event through StoredCommandOf.
  void OnFullSyncSent();
  void OnFullSyncEnded(bool isOvertaken);
  bool IsOvertaken(PriorityCommandType type, int64_t event) const;
  bool IsInDoubt(PriorityCommandType type, int64_t event) const;
  void SettleOvertaking(PriorityCommandType type, int64_t event);
  bool IsUntold(PriorityCommandType type, int64_t event) const;

  // Because stored commands lead every request, a single bad one could make the server refuse all requests for ever.
  // After a refused request, therefore, each stored command is sent in a request of its own, and each only after
  // another request has succeeded. A stored command whose own request was refused three times is not sent again before
  // the next start of the game.
  void OnRequestAccepted(const CommandList& commands);
  void OnRequestRefused(const CommandList& commands);

 private:
  struct Entry {
    std::shared_ptr<PriorityCommand> Command;
    int Refusals = 0;
    bool IsInFullSync = false;  // the full sync that is on its way holds its prizes, or some of them
    bool IsOvertaken = false;
    double StoredAt = -1;  // game time; its prizes are paid by the end of that frame
  };
  std::vector<Entry>::iterator FindStored(const PriorityCommand& command);
  const Entry* FindStored(const Command& command) const;
  const Entry* FindStored(PriorityCommandType type, int64_t event) const;

  std::vector<Entry> _priorityCommands;  // in the order in which they were stored
  bool _sendsApart = false;
};
}  // namespace game
