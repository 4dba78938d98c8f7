#pragma once
#include "events/teambattle/TeamBattleEventService.h"

namespace game {
class LoadingDialog;

// What the team battle opens and plays on the home screen.
class TeamBattleFlow final : public Service<TeamBattleFlow, ServiceScopeType::MainSceneScope> {
 public:
  // Register what plays or opens by itself, when its turn comes.
  static void RegisterProgress(int pieces);
  static void RegisterDialogs();  // after a level
  static void TryRegisterRestoration();
  static void RegisterPaid();  // for prizes that no dialog has shown, because the answer came late
  // The pieces of the last level have yet to fly into the tile, which shows the old numbers until then.
  static bool IsProgressWaiting();

  void OpenFromTile();
  void OpenFromChat();
  // `isFromChat`: closing the dialog leads back to the chat.
  void OpenInfo(bool isFromChat = false);
  // Opens the list of rewards on the player's road.
  static void OpenRoad(bool isLesson);

  // Shows what was paid: for the team's rank, then for the player's road, then for his own rank. After the last
  // of these dialogs, the sets that the cards of all of them have completed are celebrated.
  void ShowPaid();
  // Rewards are being claimed or shown.
  bool IsBusy() const { return _waiting || _showing.IsRunning(); }

 private:
  static bool ShouldOpenJoin();
  void Open(bool isFromChat);
  void Restore(Callback<> onShown);
  // Unless they are shown alone, the sets that their cards complete are celebrated after the last dialog.
  void ShowSteps(const char* dialog, bool isAlone, Callback<> onShown);
  void ShowRank(const std::string& dialog, int rank, const std::vector<RewardData>& rewards, const char* claim,
                Callback<> onShown);

  Ref<LoadingDialog> _waiting;  // while the server is asked
  Task _showing;
};
}  // namespace game
