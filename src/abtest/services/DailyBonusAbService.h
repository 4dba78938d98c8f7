#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Whether there is a daily bonus, and reminders of it.
class DailyBonusAbService final : public Service<DailyBonusAbService, ServiceScopeType::ApplicationScope> {
 public:
  // Who knows the bonus keeps it until the game starts anew, and only its reminders change at once.
  void Initialize(const std::string& data, bool keepsBonus = false);
  void Reset() override;

  bool IsDailyBonusEnabled() const { return _isEnabled; }
  bool IsDailyBonusNotificationEnabled() const { return _isNotificationEnabled; }

 private:
  bool _isEnabled = true, _isNotificationEnabled = true;
};
}  // namespace game
