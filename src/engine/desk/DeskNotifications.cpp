#include "engine/desk/DeskNotifications.h"

#include "engine/device/KeptId.h"

namespace engine {
namespace {
bool IsDelivered(const Notifications::Notification& notification) {
  return notification.Time <= Clock::Instance().UtcNow();
}
}  // namespace

void DeskNotifications::RequestPermission() {
  if (_state == Permission::NotDetermined) _state = Permission::Authorized;
}
std::string DeskNotifications::PushToken() const {
  return _state == Permission::Authorized ? KeptId("PushToken") : "";
}
void DeskNotifications::Schedule(Notification notification) {
  std::erase_if(_all, [&](const Notification& other) { return other.Id == notification.Id; });
  _all.push_back(std::move(notification));
}
void DeskNotifications::CancelCategory(const std::string& id) {
  std::erase_if(_all, [&](const Notification& other) { return other.Kind.Id == id && !IsDelivered(other); });
}
void DeskNotifications::CancelAll() {
  std::erase_if(_all, [](const Notification& other) { return !IsDelivered(other); });
}
void DeskNotifications::ClearDelivered() {
  std::erase_if(_all, IsDelivered);
}
}  // namespace engine
