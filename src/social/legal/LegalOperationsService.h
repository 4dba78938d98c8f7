#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
// Two rights of players that depend on where they are: that others learn which videos they watch only if they agree
// (VPPA), and that nobody sells or shares what is known of them (CCPA).
class LegalOperationsService final : public Service<LegalOperationsService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // At the start. Goes on when the player has accepted; at once, where nothing is to be asked.
  static Routine TryShowVppaDialog();

  static bool ShouldShowCcpaSettings();
  static bool IsCcpaEnabled();
  // Tells the server that the player has moved the switch, at that moment in Unix milliseconds. Nothing is stored
  // before the server agrees.
  void SyncCcpaEnable(int64_t changeTime, bool isEnabled, const Callback<>& onSuccess, const Callback<>& onFailure);

  // What the server has to say or hear, for each opening of the home screen.
  void TryAddLegalCommands(CommandList& commands);

 private:
  std::shared_ptr<Command> VppaCommand();

  bool _isCcpaStateKnown = false, _isSyncVppaCommandOngoing = false;
  int _ccpaChanges = 0;  // of the player, in this run
  Subscription _loggedIn;
};
}  // namespace game
