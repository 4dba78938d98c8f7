#pragma once
#include "mainscene/rewards/GenericRewardDialog.h"

namespace game {
// What the player's rank has brought.
class ItemHuntRewardDialog final : public GenericRewardDialog {
 public:
  void ShowRank(int rank);
};
}  // namespace game
