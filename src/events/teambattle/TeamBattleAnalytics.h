#pragma once
#include "events/teambattle/TeamBattleEventService.h"

namespace game::GameAnalytics {
// The join dialog closes, and the team takes part. `isFirst`: it did not before.
void SendTeamBattleEnterData(bool isFirst);
enum class TeamBattleDialog { Join, Info, Result };
void SendTeamBattleDialogOpenData(TeamBattleDialog dialog);
// Steps of the player's road, or what the ranks have paid.
void SendTeamBattleClaimData(const std::string& matchId, const std::vector<RewardData>& stepRewards,
                             const TeamBattleEventService::RankPrizes& ranks);
}  // namespace game::GameAnalytics
