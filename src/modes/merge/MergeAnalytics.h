#pragma once
#include <string>
#include <vector>

#include "player/ClaimService.h"

// What analytics hear of the merge event. They ask for its state at that moment.
namespace game::GameAnalytics {
// The player has seen what it is about.
void SendMergeStartEvt();
void SendMergeEnergyClaimEvt(const ClaimReason& reason, int energy);
// An item of the main tree was made for the first time.
void SendMergeStageClaimEvt();
void SendMergeRewardedItemClaimEvt(int itemId, const std::string& reason);
// At the end, for all that lay open on the board.
void SendMergeForceClaimEvt(const std::vector<int>& itemIds);
void SendMergeResultEvt(bool isCompleted, bool isOnLastChance);
void SendMergeItemScatterEvt(int itemId);
void SendMergeDialogOpenEvt(const std::string& triggerReason);
void SendMergeDialogClosedEvt();
// The player looks at the tree of an item.
void SendMergeItemInfoDialogOpenEvt(int itemId);
}  // namespace game::GameAnalytics
