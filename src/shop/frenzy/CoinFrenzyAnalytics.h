#pragma once
#include <string>

namespace game::GameAnalytics {
// Of the offer that runs, with the progress of this moment. `reason` is that of the purchase.
void SendCoinFrenzyActivateEvt(const std::string& reason, bool isLastChance);
void SendCoinFrenzyDialogOpenEvt();
void SendCoinFrenzyStepClaimEvt(int step);
}  // namespace game::GameAnalytics
