#pragma once
#include <string>

#include "database/dao/events/MissionDaos.h"

namespace engine {
class SpriteRenderer;
}

namespace game::MissionTypes {
// NotImplemented for a number that the game does not know.
MissionType FromId(int id);
// Whether the mission counts won levels, and not what happens elsewhere.
bool IsLevelDependent(MissionType type);
// Whether the mission also counts what the player has done before he could play the event.
bool IsRecordedBeforeEvent(MissionType type);
// The live event that the mission is about; 0 if there is none.
int LiveEventOf(MissionType type);

std::string Description(MissionType type, int goal);
// Explains the mission further, for its tooltip.
std::string TooltipDescription(MissionType type, int goal);
// Shows the mission's picture, as large as all others. For the key challenge it has the colour of the running event.
void ShowIcon(SpriteRenderer& icon, MissionType type);
}  // namespace game::MissionTypes
