#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Whether there is a daily bonus, and reminders of it.
class DailyBonusAbService final : public Service<DailyBonusAbService, ServiceScopeType::ApplicationScope> {
 public:
  // With `keepsBonus` only the reminders change now; whether there is a bonus changes when the game is restarted.
  void Initialize(const std::string& data, bool keepsBonus = false);
  void Reset() override;

  bool IsDailyBonusEnabled() const { return _isEnabled; }
  bool IsDailyBonusNotificationEnabled() const { return _isNotificationEnabled; }

 private:
  bool _isEnabled = true, _isNotificationEnabled = true;
};
}  // namespace game
