#pragma once
#include <deque>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
class BackendCommandHandler;

// Carries command groups to the game server, one request at a time. Features go through GameBackendService.
class BackendService final : public ComponentService<BackendService, ServiceScopeType::ApplicationScope> {
 public:
  static bool IsInitialized() { return Find(); }
  // Where the game server is, with a "/" at its end. Empty without one: the game is played offline.
  static std::string BaseUri();

  // Sent inside the call when nothing else is on its way, and in its turn otherwise.
  void AddToSendQueue(CommandGroup group);
  // Those that wait, oldest first.
  const std::deque<CommandGroup>& GetMessageQueue() const { return _commandGroups; }
  // Cancels all, also the request on its way.
  void ClearSendQueue();

  void Update() override;
  void Destroy() override;

  // For the request on its way: it has ended, and the next one may start.
  void ReplyReceived(const BackendCommandHandler& handler);

 private:
  void PerformSend(CommandGroup group);

  std::deque<CommandGroup> _commandGroups;
  std::shared_ptr<BackendCommandHandler> _currentRequestHandler;
  int _requestNo = 0;
};
}  // namespace game
