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

  // Sends the group at once when no request is on its way. Otherwise the group waits for its turn. Groups that only ask
  // and wait one behind the other travel together.
  void AddToSendQueue(CommandGroup group);
  // While this is held, all groups wait.
  LockHold HoldQueue() { return _queueLock.Hold(); }
  // The groups that wait for their turn, oldest first.
  const std::deque<CommandGroup>& GetMessageQueue() const { return _commandGroups; }
  // Cancels all waiting groups and the request that is on its way.
  void ClearSendQueue();

  void Update() override;
  void Destroy() override;

  // Called by the request that is on its way when it has ended. The next group may then be sent.
  void ReplyReceived(const BackendCommandHandler& handler);
  // Called when a request has failed because of something that it holds. If questions have travelled together in it, it
  // may be the fault of a single one. So they are taken out of `failed`, and asked again before anything else is sent,
  // each group by itself.
  void AskApart(CommandGroup& failed);

 private:
  CommandGroup TakeNext();
  void PerformSend(CommandGroup group);

  std::deque<CommandGroup> _commandGroups;
  LockCounter _queueLock{"Command Groups"};
  std::shared_ptr<BackendCommandHandler> _currentRequestHandler;
  int _requestNo = 0;
};
}  // namespace game
