#pragma once
#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Whether the device reminds the player of the game.
class LocalNotificationAbService final
    : public Service<LocalNotificationAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) { _areEnabled = IsOneOf(data, {"", "control", "not-available", "on"}); }
  void Reset() override { _areEnabled = true; }
  bool AreLocalNotificationsEnabled() const { return _areEnabled; }

 private:
  bool _areEnabled = true;
};
}  // namespace game
