#pragma once
#include <vector>

#include "protocol/Messages.h"
#include "ui/tooltips/TooltipUtils.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;

// Leads from wherever a team or one of its players is listed to the page of the team. That page begins with what the
// list knows about the team.
class ViewTeamButton {
 public:
  // The button for the tooltip of a name in that row; none if the player has no team.
  static std::vector<TooltipButton> Make(SceneObject& row, const pb::TeamMetaData& team);
  // Shows only this button, in a tooltip at the button that was tapped. The second tap closes it.
  static void Toggle(ActionButton& openingButton, const pb::TeamMetaData& team);
};
}  // namespace game
