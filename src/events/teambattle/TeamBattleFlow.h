#pragma once
#include "events/teambattle/TeamBattleEventService.h"

namespace game {
class LoadingDialog;

// What the team battle opens and plays on the home screen.
class TeamBattleFlow final : public Service<TeamBattleFlow, ServiceScopeType::MainSceneScope> {
 public:
  // By themselves, when their turn comes.
  static void RegisterProgress(int pieces);
  static void RegisterDialogs();  // after a level
  static void TryRegisterRestoration();
  static void RegisterPaid();  // for what nobody has shown, because its answer came late
  // The pieces of the last level have yet to fly into the tile: until then it says what the player knows.
  static bool IsProgressWaiting();

  void OpenFromTile();
  void OpenFromChat();
  // `isFromChat`: closed, it leads back there.
  void OpenInfo(bool isFromChat = false);
  // The list of the player's own rewards.
  static void OpenRoad(bool isLesson);

  // Shows what the ranks have paid, and between the two prizes what his road has.
  void ShowPaid();
  // Rewards are on their way to the player.
  bool IsBusy() const { return _waiting || _showing.IsRunning(); }

 private:
  static bool ShouldOpenJoin();
  void Open(bool isFromChat);
  void Restore(Callback<> onShown);
  void ShowSteps(const char* dialog, Callback<> onShown);
  void ShowRank(const std::string& dialog, int rank, const std::vector<RewardData>& rewards, const char* claim,
                Callback<> onShown);

  Ref<LoadingDialog> _waiting;  // while the server is asked
  Task _showing;
};
}  // namespace game
