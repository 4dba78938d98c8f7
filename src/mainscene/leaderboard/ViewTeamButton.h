#pragma once
#include <vector>

#include "ui/tooltips/TooltipUtils.h"

namespace game {
class ActionButton;

// Leads from wherever a team or one of its players is listed to the page of the team.
class ViewTeamButton {
 public:
  // For the bubble of a name in that row. None where the player has no team.
  static std::vector<TooltipButton> Make(SceneObject& row, int64_t teamId);
  // Alone in a bubble at the button that was tapped. The second tap closes it.
  static void Toggle(ActionButton& openingButton, int64_t teamId);
};
}  // namespace game
