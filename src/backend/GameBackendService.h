#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// The front door of the game server: features hand their commands over here. Without a network, and without a server,
// they fail inside the call; as long as the server does not know the player, they wait until it has logged him in.
class GameBackendService final : public Service<GameBackendService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  void Send(std::shared_ptr<Command> command);
  // In one request. For the delays see CommandGroup.
  void Send(CommandList commands, std::vector<float> delays = {});

  void Ping();
  // The server wants to hear a ping before it is told of changes.
  bool IsPingNeeded = false;

  // Fetches the player's state from the server and opens the home screen anew with it.
  void RequestFullSync(Callback<> onScopeCreated = {});
  // Gives up all that is on its way. What waits for the login goes on waiting.
  void ClearActiveCommands();

  // For the login itself: it has ended, and another one may follow.
  void ClearActiveLoginCommand() { _loginMessage = nullptr; }
  // For the exchange: the server knows another state of the player.
  void OnOutOfSync(bool afterFullSync);

 private:
  Routine WaitAndSend();
  void CheckAndSendLoginMessage();
  void SendWaitingGroups();
  void TrySendFocusInCommands();
  Routine WaitAndSyncFull();

  std::vector<CommandGroup> _waitingCommandGroups;
  Task _waitAndSendTask;
  std::shared_ptr<Command> _loginMessage;  // on its way
  double _nextLoginTryTime = 0;            // game time
  Task _fullSyncTask;
  double _fullSyncPause = 0;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
