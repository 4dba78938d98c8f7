#pragma once
#include "foundation/Namespace.h"

namespace game {
class ActionButton;
class RewardDisplay;

// Shows the reward for freeing the captive, in the dialogs before and after a try. A tap on a card pack tells how many
// cards are in it.
class RescueRewardTag : public Component {
 public:
  // Hidden if the level brings nothing.
  void Initialize();

 private:
  void ShowTooltip();

  Ref<RewardDisplay> _display;
  Ref<ActionButton> _button;
  FIELDS(Component, _display, _button)
};
}  // namespace game
