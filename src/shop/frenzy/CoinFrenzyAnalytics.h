#pragma once
#include <string>

namespace game::GameAnalytics {
// These describe the current offer and its progress. `reason` is the reason of the purchase.
void SendCoinFrenzyActivateEvt(const std::string& reason, bool isLastChance);
void SendCoinFrenzyDialogOpenEvt();
void SendCoinFrenzyStepClaimEvt(int step);
}  // namespace game::GameAnalytics
