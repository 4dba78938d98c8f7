#pragma once
#include "engine/core/Routine.h"
#include "foundation/scopes/Service.h"

namespace game {
// What the team chest opens and plays on the home screen.
class TeamChestFlow final : public Service<TeamChestFlow, ServiceScopeType::MainSceneScope> {
 public:
  // By themselves, when their turn comes.
  static void RegisterProgress(int balls);
  static void TryRegisterJoin();
  static void TryRegisterInfo();
  static void TryRegisterResult();
  static void RegisterPaid();  // for what no dialog has shown, because the answer came late
  // The balls of the last level have yet to fly into the tile: until then it says what the player knows.
  static bool IsProgressWaiting();

  void OpenFromTile(bool isAfterTutorial);
  void OpenFromChat();

  // Shows what the chests have held that he has claimed himself.
  void ShowPaid();
  // Claims all that is left, shows it, and ends the event. `onChestsClaimed` comes before anything is shown.
  void ClaimAll(Callback<> onChestsClaimed, Callback<> onFail);
  // Rewards are on their way to the player.
  bool IsClaiming() const { return _claiming.IsRunning() || _showing.IsRunning(); }

 private:
  static void OpenJoin(bool isFromChat);
  static void OpenInfo();
  Routine RunClaims(Callback<> onChestsClaimed, Callback<> onFail);
  Routine Claim(int claim, bool isForced);

  Task _claiming, _showing;
  std::optional<bool> _isClaimed;  // the last one, once the server has answered
};
}  // namespace game
