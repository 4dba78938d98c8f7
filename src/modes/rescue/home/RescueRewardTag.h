#pragma once
#include "foundation/Namespace.h"

namespace game {
class RewardDisplay;

// What freeing the captive brings, on the dialogs before and after a try.
class RescueRewardTag : public Component {
 public:
  // Hidden where the level brings nothing.
  void Initialize();

 private:
  Ref<RewardDisplay> _display;
  FIELDS(Component, _display)
};
}  // namespace game
