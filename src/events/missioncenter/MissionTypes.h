#pragma once
#include <string>

#include "database/dao/events/MissionDaos.h"

namespace engine {
class SpriteRenderer;
}

namespace game::MissionTypes {
// NotImplemented for a number that the game does not know.
MissionType FromId(int id);
// Counts won levels, and not what happens elsewhere.
bool IsLevelDependent(MissionType type);
// What the player does for it before the event counts as soon as the event is there.
bool IsRecordedBeforeEvent(MissionType type);
// The live event in which the player works for it; 0 where there is none.
int LiveEventOf(MissionType type);

std::string Description(MissionType type, int goal);
// More words about the same.
std::string TooltipDescription(MissionType type, int goal);
// Shows its picture, as large as those of the others. That of the key challenge has the colour of the running one.
void ShowIcon(SpriteRenderer& icon, MissionType type);
}  // namespace game::MissionTypes
