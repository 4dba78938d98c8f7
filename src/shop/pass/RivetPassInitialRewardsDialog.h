#pragma once
#include "foundation/tasks/Task.h"
#include "mainscene/rewards/RewardDialogBase.h"

namespace game {
class TypesetterTemplate;

// The three gifts of the premium pass, one after another and then side by side: a golden name, gifts for the team, more
// lives. A tap shortens the wait, and the last one lets them fly to their places.
class RivetPassInitialRewardsDialog final : public RewardDialogBase {
 public:
  // The task runs until the gifts have arrived.
  static Task Open();
  void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) override;

 protected:
  void PlayShowAnimation() override;
  void OnTapped() override;

 private:
  Routine Present();
  Routine PresentGift(size_t index);
  Routine WaitOrTap(float seconds);

  Ref<TypesetterTemplate> _giftText, _callText;
  Ref<TypesetterTemplate> _goldenName, _maxLifeAmount;  // on the first gift and on the last one
  Ref<SceneObject> _glitter;                            // around the name
  std::vector<Ref<RewardDisplay>> _gifts;
  bool _isPresented = false, _isHurried = false;
  FIELDS(RewardDialogBase, _giftText, _callText, _goldenName, _maxLifeAmount, _glitter)
};
}  // namespace game
