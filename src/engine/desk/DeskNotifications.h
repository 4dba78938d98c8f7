#pragma once
#include <vector>

#include "engine/device/Notifications.h"

namespace engine {
// Tells the player nothing: it allows everything, and remembers what a phone would show.
class DeskNotifications final : public Notifications {
 public:
  static DeskNotifications& Instance() { return dynamic_cast<DeskNotifications&>(Notifications::Instance()); }

  Permission State() const override { return _state; }
  void SetState(Permission state) { _state = state; }
  void RequestPermission() override;
  std::string PushToken() const override;

  void Schedule(Notification notification) override;
  void CancelCategory(const std::string& id) override;
  void CancelAll() override;
  void ClearDelivered() override;
  // In the order in which they were scheduled.
  const std::vector<Notification>& All() const { return _all; }

 private:
  Permission _state = Permission::Authorized;
  std::vector<Notification> _all;
};
}  // namespace engine
