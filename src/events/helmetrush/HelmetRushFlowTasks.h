#pragma once
#include <string>
#include <vector>

#include "mainscene/flow/EventProgressFlowTask.h"
#include "player/RewardData.h"

namespace game {
// Lets the helmets of a won level fly into the tile.
class HelmetRushProgressFlowTask final : public EventProgressFlowTask {
 public:
  explicit HelmetRushProgressFlowTask(int helmets);
  static void TryRegister(int helmets);
  // The player has yet to see them: until then the tile says what he knows.
  static bool IsWaiting();

 private:
  Routine RunProgressFlow(Ref<EventDisplayBase> eventDisplay, float animationDuration) override;
};

// What the helmet rush opens on the home screen.
class HelmetRushFlow {
 public:
  // By themselves, when their turn comes.
  static void TryRegisterJoin();
  static void TryRegisterInfo();
  static void TryRegisterResult();
  // The dialog that fits the state of the event.
  static void OpenDialog();
  // The list of the player's own rewards.
  static void OpenRoad(bool isLesson);
  // Shows what a rank has brought, if anything, and then what the steps have.
  static void ShowPaid(int rank = 0, const std::vector<RewardData>& rankRewards = {});
  // The last part of the names of templates for that rank.
  static std::string RankName(int rank);
};
}  // namespace game
