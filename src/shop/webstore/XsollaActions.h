#pragma once
#include <string>

namespace game::GameAnalytics {
// What the player and the web store do with each other: "ShowDialog", "WebButton", "NativeButton", "DialogExit",
// "WebFailedShow", "XsollaLoginError", "StuckPurchase", "StuckPurchaseDismissed". Empty texts are left out.
void SendXsollaActionEvent(const std::string& action, const std::string& productId, const std::string& errorCode = "",
                           const std::string& errorMessage = "");
}  // namespace game::GameAnalytics
