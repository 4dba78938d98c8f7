#include "abtest/services/DailyBonusAbService.h"

namespace game {
void DailyBonusAbService::Initialize(const std::string& data, bool keepsBonus) {
  _isNotificationEnabled = data != "off";
  if (keepsBonus) return;
  _isEnabled = _isNotificationEnabled;
  // PENDING(events): DailyBonusService.OnABReceived
}
void DailyBonusAbService::Reset() {
  Initialize("");
}
}  // namespace game
