#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// The front door of the game server: features hand their commands over here. Without a network or a server they fail
// inside the call; as long as the server does not know the player, they wait until it has logged him in.
class GameBackendService final : public Service<GameBackendService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // Without a network or a server's address all commands fail at once, and what needs the server tells the player so.
  static bool IsThereServer();
  void Send(std::shared_ptr<Command> command);
  // Sends all of these commands in one request. CommandGroup tells what the delays mean.
  void Send(CommandList commands, std::vector<float> delays = {});

  void Ping();
  // True while the game owes the server a ping. Until that ping is answered, the inventory is not sent.
  bool IsPingNeeded = false;

  // Fetches the player's state from the server and opens the home screen anew with it.
  void RequestFullSync(Callback<> onScopeCreated = {});
  // Cancels every command that was handed to BackendService. Commands that wait for the login go on waiting.
  void ClearActiveCommands();

  // LoginCommand calls one of these when it has failed or succeeded, so that another login can be sent.
  void ClearActiveLoginCommand() { _loginMessage = nullptr; }
  void OnLoggedIn();
  // Called by BackendCommandHandler when the server says that its state of the player is another one than ours.
  void OnOutOfSync(bool afterFullSync);

 private:
  Routine WaitAndSend();
  void CheckAndSendLoginMessage();
  void SendWaitingGroups();
  void TrySendFocusInCommands();
  Routine WaitAndSyncFull();

  std::vector<CommandGroup> _waitingCommandGroups;
  Task _waitAndSendTask;
  std::shared_ptr<Command> _loginMessage;                 // on its way
  double _nextLoginTryTime = 0, _nextEarlyLoginTime = 0;  // game time
  Task _fullSyncTask;
  double _fullSyncPause = 0;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
