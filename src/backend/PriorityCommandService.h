#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
class PriorityCommand;

// Keeps the stored commands of the player who is signed in. It is made anew with his data, and then takes up what an
// earlier run of the game has left.
class PriorityCommandService final : public Service<PriorityCommandService, ServiceScopeType::UserDataScope> {
 public:
  PriorityCommandService();

  // Stores it, in place of those that it makes needless. Nothing happens to one that is stored already.
  void Register(const std::shared_ptr<PriorityCommand>& command);
  // The server has it.
  void Deregister(const PriorityCommand& command);
  // Puts those that are not on their way yet in front of a request.
  void InsertPriorityCommands(CommandList& commands) const;

  // A stored command can make the server refuse a whole request, and would then block all others for ever. So after a
  // refusal the stored ones travel alone, each after a request that went well, and one that is refused three times
  // alone rests until the next start.
  void OnRequestAccepted(const CommandList& commands);
  void OnRequestRefused(const CommandList& commands);

 private:
  bool IsStored(const Command& command) const;

  struct Entry {
    std::shared_ptr<PriorityCommand> Command;
    int Refusals = 0;
  };
  std::vector<Entry>::iterator FindStored(const PriorityCommand& command);

  std::vector<Entry> _priorityCommands;  // in the order in which they were stored
  bool _sendsApart = false;
};
}  // namespace game
