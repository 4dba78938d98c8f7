#pragma once
#include "engine/core/Routine.h"
#include "foundation/scopes/Service.h"

namespace game {
// What the team chest opens and plays on the home screen.
class TeamChestFlow final : public Service<TeamChestFlow, ServiceScopeType::MainSceneScope> {
 public:
  // Register what plays or opens by itself, when its turn comes.
  static void RegisterProgress(int balls);
  static void TryRegisterJoin();
  static void TryRegisterInfo();
  static void TryRegisterResult();
  static void RegisterPaid();  // for rewards that no dialog has shown, because the answer came late
  // The balls of the last level have yet to fly into the tile, which shows the old numbers until then.
  static bool IsProgressWaiting();

  void OpenFromTile(bool isAfterTutorial);
  void OpenFromChat();

  // Shows what was in the chests that the player has claimed himself.
  void ShowPaid();
  // Claims all that is left, shows it, and ends the event. `onChestsClaimed` comes before anything is shown.
  void ClaimAll(Callback<> onChestsClaimed, Callback<> onFail);
  // Rewards are being claimed or shown.
  bool IsClaiming() const { return _claiming.IsRunning() || _showing.IsRunning(); }

 private:
  static void OpenJoin(bool isFromChat);
  static void OpenInfo();
  Routine RunClaims(Callback<> onChestsClaimed, Callback<> onFail);
  Routine Claim(int claim, bool isForced);

  Task _claiming, _showing;
  std::optional<bool> _isClaimed;  // whether the last claim has succeeded; empty until the server has answered
};
}  // namespace game
