#pragma once
#include "mainscene/rewards/RewardDialogBase.h"

namespace game {
class RewardChest;

// A chest opens, and the rewards fly out of it in arcs. A template may have a chest of its own: "Dialogs/ChestDialog"
// has the plain one.
class GenericChestRewardDialog : public RewardDialogBase {
 public:
  void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) override { _rewards = Sorted(rewards); }
  Sequence CreateDisappearSequence() override;

 protected:
  void PlayShowAnimation() override;

 private:
  void ThrowRewards();
  Sequence Throw(RewardDisplay& reward, Vec3 to, float scale) const;

  Ref<RewardChest> _chest;
  std::vector<Ref<RewardDisplay>> _rewards;
  FIELDS(RewardDialogBase, _chest)
};
}  // namespace game
