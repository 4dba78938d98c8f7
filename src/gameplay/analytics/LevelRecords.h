#pragma once
#include "player/FailCounts.h"

// Analytics events for each try at a level. SendLevelEndData must be called before the session scope closes, and before
// a win changes the player's level and counts.
namespace game::GameAnalytics {
void SendLevelStartData();
void SendLevelEndData(LevelEndReason reason, int starCount);
// Reports that another level was played because items of the intended one were not downloaded. Sends nothing if that
// was not so.
void TrySendDLCFallbackLevelDecisionEvt();
// The level cannot be played.
void SendLevelFailedToLoad();
}  // namespace game::GameAnalytics
