#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/containers/LockCounter.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "player/DelayedRewardService.h"

namespace game {
// Lets rewards fly to where they are counted on the home screen: coins and lives to their panels, boosters to the play
// button. Counters that were told to wait for them (DelayedRewardService) go on when they arrive, and also when the
// flight is cut short.
//   auto& flight = RewardCollectAnimationController::Create();
//   flight.InstantiateRewardDisplay({InventoryType::Coin, 100}).Object().SetPosition(where);
//   co_await flight.PlayCollectAnimation();
class RewardCollectAnimationController final : public Component {
 public:
  // Below the home screen's scope, or below `parent`.
  static RewardCollectAnimationController& Create(SceneObject* parent = nullptr);

  RewardDisplay& InstantiateRewardDisplay(const RewardData& reward,
                                          RewardDisplay::VisualStyle style = RewardDisplay::VisualStyle::Default);
  // One that was shown elsewhere. It stays where it is seen.
  void Add(RewardDisplay& reward);
  // Those that are still there, in the order in which they came.
  std::vector<Ref<RewardDisplay>> Rewards() const;

  // Until they have come to their counters, nothing on the home screen can be touched, and no popup comes; the last
  // coins may still land when it has ended. Then the controller is gone, with all that it has made.
  Sequence PlayCollectAnimation(float intervalDuration = 0);
  // They shrink away where they are, and are counted at once.
  Sequence PlayDisappearAnimation(float seconds = 0.25f);

 private:
  struct Flying {
    Ref<RewardDisplay> View;
    DelayedRewardHold Share;  // what the counters do not show yet
  };
  Sequence Fly(Flying& reward);
  void CountCoins(Flying& reward);
  void CountLives(Flying& reward);
  void HitPlayButton(Flying& reward);
  void HitPageButton(Flying& reward);

  std::vector<Flying> _rewards;
  std::vector<LockHold> _locks;
};
}  // namespace game
