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
  // Whether the helmets have yet to fly into the tile, which shows the old rank until then.
  static bool IsWaiting();

 private:
  Routine RunProgressFlow(Ref<EventDisplayBase> eventDisplay, float animationDuration) override;
};

// What the helmet rush opens on the home screen.
class HelmetRushFlow {
 public:
  // These dialogs open by themselves when their turn comes.
  static void TryRegisterJoin();
  static void TryRegisterInfo();
  static void TryRegisterResult();
  // Opens the dialog that fits the state of the event.
  static void OpenDialog();
  // Opens the list of rewards on the player's road.
  static void OpenRoad(bool isLesson);
  // Shows what a rank has brought, if anything, and then what the steps have.
  static void ShowPaid(int rank = 0, const std::vector<RewardData>& rankRewards = {});
  // How the names of templates for that rank end.
  static std::string RankName(int rank);
};
}  // namespace game
