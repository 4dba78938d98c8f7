#pragma once
#include "events/teambattle/TeamBattleEventService.h"
#include "foundation/containers/LockCounter.h"

namespace game {
// What the team battle opens and plays on the home screen.
class TeamBattleFlow final : public Service<TeamBattleFlow, ServiceScopeType::MainSceneScope> {
 public:
  // By themselves, when their turn comes.
  static void RegisterProgress(int pieces);
  static void RegisterDialogs();  // after a level
  static void TryRegisterRestoration();
  // The pieces of the last level have yet to fly into the tile: until then it says what the player knows.
  static bool IsProgressWaiting();

  void OpenFromTile();
  void OpenFromChat();
  void OpenInfo();
  // The list of the player's own rewards.
  static void OpenRoad(bool isLesson);

  // Shows what the ranks have paid, and between the two prizes what his road has.
  void ShowPaid(const TeamBattleEventService::RankPrizes& prizes);
  // Rewards are on their way to the player.
  bool IsBusy() const { return !_buttons.empty() || _showing.IsRunning(); }

 private:
  using Prizes = TeamBattleEventService::RankPrizes;
  static bool ShouldOpenJoin();
  void Restore(Callback<> onShown);
  void ShowSteps(const char* dialog, Callback<> onShown);
  void ShowRank(const std::string& dialog, int rank, const std::vector<RewardData>& rewards, const char* claim,
                Callback<> onShown);

  std::vector<LockHold> _buttons;  // while the server is asked
  Task _showing;
};
}  // namespace game
