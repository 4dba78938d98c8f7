#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
// Two rights of players that depend on where they are: that others learn which videos they watch only if they agree
// (VPPA), and that nobody sells or shares what is known of them (CCPA).
class LegalOperationsService final : public Service<LegalOperationsService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // Called at the start. Ends when the player has accepted, or at once if he need not be asked.
  static Routine TryShowVppaDialog();

  static bool ShouldShowCcpaSettings();
  static bool IsCcpaEnabled();
  // Tells the server that the player has moved the switch at `changeTime`, in Unix milliseconds. The choice is stored
  // only when the server agrees.
  void SyncCcpaEnable(int64_t changeTime, bool isEnabled, const Callback<>& onSuccess, const Callback<>& onFailure);

  // Adds what the server is to be asked or told each time the home screen opens.
  void TryAddLegalCommands(CommandList& commands);

 private:
  std::shared_ptr<Command> VppaCommand();

  bool _isCcpaStateKnown = false, _isSyncVppaCommandOngoing = false;
  int _ccpaChanges = 0;  // how often the player has moved the switch in this run
  Subscription _loggedIn;
};
}  // namespace game
