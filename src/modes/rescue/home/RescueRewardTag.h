#pragma once
#include "foundation/Namespace.h"

namespace game {
class RewardDisplay;

// Shows the reward for freeing the captive, in the dialogs before and after a try.
class RescueRewardTag : public Component {
 public:
  // Hidden if the level brings nothing.
  void Initialize();

 private:
  Ref<RewardDisplay> _display;
  FIELDS(Component, _display)
};
}  // namespace game
