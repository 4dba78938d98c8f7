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

  // Stores the command and deletes the stored commands that it replaces. A command that is stored already stays as it
  // is.
  void Register(const std::shared_ptr<PriorityCommand>& command);
  // Deletes the stored command, because the server has answered it.
  void Deregister(const PriorityCommand& command);
  // Puts all stored commands that are not being sent yet in front of the commands of a request.
  void InsertPriorityCommands(CommandList& commands) const;

  // Because stored commands lead every request, a single bad one could make the server refuse all requests for ever.
  // After a refused request, therefore, each stored command is sent in a request of its own, and each only after
  // another request has succeeded. A stored command whose own request was refused three times is not sent again before
  // the next start of the game.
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
