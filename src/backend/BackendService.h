#pragma once
#include <deque>

#include "backend/CommandGroup.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
class BackendCommandHandler;

// Carries command groups to the game server, one request at a time. Features go through GameBackendService.
class BackendService final : public ComponentService<BackendService, ServiceScopeType::ApplicationScope> {
 public:
  static bool IsInitialized() { return Find(); }
  // The address of the game server, with a "/" at its end. Empty without a server: the game is then played offline.
  static std::string BaseUri();

  // Sends the group at once when no request is on its way. Otherwise the group waits for its turn.
  void AddToSendQueue(CommandGroup group);
  // While this is held, new groups wait for the next frame.
  LockHold HoldNewGroups() { return _newGroups.Hold(); }
  // The groups that wait for their turn, oldest first.
  const std::deque<CommandGroup>& GetMessageQueue() const { return _commandGroups; }
  // Cancels all waiting groups and the request that is on its way.
  void ClearSendQueue();

  void Update() override;
  void Destroy() override;

  // Called by the request that is on its way when it has ended. The next group may then be sent.
  void ReplyReceived(const BackendCommandHandler& handler);

 private:
  void PerformSend(CommandGroup group);

  std::deque<CommandGroup> _commandGroups;
  LockCounter _newGroups{"New Command Groups"};
  std::shared_ptr<BackendCommandHandler> _currentRequestHandler;
  int _requestNo = 0;
};
}  // namespace game
