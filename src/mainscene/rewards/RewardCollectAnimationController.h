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
  // Makes it a child of `parent`, or else of the home screen's scope object.
  static RewardCollectAnimationController& Create(SceneObject* parent = nullptr);

  RewardDisplay& InstantiateRewardDisplay(const RewardData& reward,
                                          RewardDisplay::VisualStyle style = RewardDisplay::VisualStyle::Default);
  // Takes over a reward that was shown elsewhere. It stays in the same place on the screen.
  void Add(RewardDisplay& reward);
  // The rewards that still exist, in the order in which they were added.
  std::vector<Ref<RewardDisplay>> Rewards() const;

  // Until the rewards have reached their counters, nothing on the home screen can be touched, and no popup comes. The
  // controller is destroyed afterwards, with everything that it has made. The last coins may still land later.
  Sequence PlayCollectAnimation(float intervalDuration = 0);
  // Lets the rewards shrink away where they are. They are counted at once.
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
