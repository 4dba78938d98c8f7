/*
 * Reads one text into two switches, which only "off" turns off. DailyBonusService, if it exists,
 * is told after both are set, and not at all with `keepsBonus`.
 */
#include "abtest/services/DailyBonusAbService.h"

#include "events/dailybonus/DailyBonusService.h"

namespace game {
void DailyBonusAbService::Initialize(const std::string& data, bool keepsBonus) {
  _isNotificationEnabled = data != "off";
  if (keepsBonus) return;
  _isEnabled = _isNotificationEnabled;
  if (auto* bonus = DailyBonusService::Find()) bonus->OnABReceived();
}
void DailyBonusAbService::Reset() {
  Initialize("");
}
}  // namespace game
