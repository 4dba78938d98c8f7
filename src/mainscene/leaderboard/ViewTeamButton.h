#pragma once
#include <vector>

#include "ui/tooltips/TooltipUtils.h"

namespace game {
class ActionButton;

// Leads from wherever a team or one of its players is listed to the page of the team.
class ViewTeamButton {
 public:
  // The button for the tooltip of a name in that row; none if the player has no team.
  static std::vector<TooltipButton> Make(SceneObject& row, int64_t teamId);
  // Shows only this button, in a tooltip at the button that was tapped. The second tap closes it.
  static void Toggle(ActionButton& openingButton, int64_t teamId);
};
}  // namespace game
