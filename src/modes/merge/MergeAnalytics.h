#pragma once
#include <string>
#include <vector>

#include "player/ClaimService.h"

// Analytics events of the merge event. Each tells the event's state at the time of the call.
namespace game::GameAnalytics {
// The player has seen the join dialog for the first time.
void SendMergeStartEvt();
void SendMergeEnergyClaimEvt(const ClaimReason& reason, int energy);
// An item of the main tree was made for the first time.
void SendMergeStageClaimEvt();
void SendMergeRewardedItemClaimEvt(int itemId, const std::string& reason);
// When the event ends, for the open chests and energy that were left on the board.
void SendMergeForceClaimEvt(const std::vector<int>& itemIds);
void SendMergeResultEvt(bool isCompleted, bool isOnLastChance);
void SendMergeItemScatterEvt(int itemId);
void SendMergeDialogOpenEvt(const std::string& triggerReason);
void SendMergeDialogClosedEvt();
// The player looks at the tree of an item.
void SendMergeItemInfoDialogOpenEvt(int itemId);
}  // namespace game::GameAnalytics
