#pragma once
#include "player/FailCounts.h"

// What is told of each try at a level: how it begins, and how it was played and ended. The latter must be told before
// the session closes, and before the won level changes the player's own.
namespace game::GameAnalytics {
void SendLevelStartData();
void SendLevelEndData(LevelEndReason reason, int starCount);
// Another level had to take the place of one whose things are not there; nothing where that was not so.
void TrySendDLCFallbackLevelDecisionEvt();
// The level cannot be played.
void SendLevelFailedToLoad();
}  // namespace game::GameAnalytics
