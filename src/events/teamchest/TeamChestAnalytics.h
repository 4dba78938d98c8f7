#pragma once
#include <vector>

#include "player/RewardData.h"

namespace game::GameAnalytics {
// Sent when the player has brought his first balls.
void SendTeamChestEnterData();
// `claim` as TeamChestEventService counts them.
void SendTeamChestClaimData(int claim, bool isForced, const std::vector<RewardData>& rewards);
// `rank` is the player's place in the list, which also has those who have brought nothing.
void SendTeamChestDialogOpenData(int rank);
}  // namespace game::GameAnalytics
