#include "shop/webstore/XsollaActions.h"

#include "analytics/GameAnalytics.h"

namespace game {
void GameAnalytics::SendXsollaActionEvent(const std::string& action, const std::string& productId,
                                          const std::string& errorCode, const std::string& errorMessage) {
  Payload data = JsonBaseData();
  if (!productId.empty()) data.Add("product_id", productId);
  if (!errorCode.empty()) data.Add("error_code", errorCode);
  if (!errorMessage.empty()) data.Add("error_message", errorMessage);
  Send({.Name = "XsollaAction", .Text2 = action, .Data = data});
}
}  // namespace game
