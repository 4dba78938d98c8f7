#pragma once
#include "events/teambattle/TeamBattleEventService.h"

namespace game::GameAnalytics {
// Sent when the join dialog closes and the team takes part. `isFirst`: it did not before.
void SendTeamBattleEnterData(bool isFirst);
enum class TeamBattleDialog { Join, Info, Result };
void SendTeamBattleDialogOpenData(TeamBattleDialog dialog);
// The player has claimed steps of his road, or else what the ranks pay.
void SendTeamBattleClaimData(const std::string& matchId, const std::vector<RewardData>& stepRewards,
                             const TeamBattleEventService::RankPrizes& ranks);
}  // namespace game::GameAnalytics
