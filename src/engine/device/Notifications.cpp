#include "engine/device/Notifications.h"

#include "engine/device/KeptId.h"

namespace engine {
namespace {
bool IsDelivered(const Notifications::Notification& notification) {
  return notification.Time <= Clock::Instance().UtcNow();
}
}  // namespace

void Notifications::RequestPermission() {
  if (_state == Permission::NotDetermined) _state = Permission::Authorized;
}
std::string Notifications::PushToken() const {
  return _state == Permission::Authorized ? KeptId("PushToken") : "";
}
void Notifications::Schedule(Notification notification) {
  std::erase_if(_all, [&](const Notification& other) { return other.Id == notification.Id; });
  _all.push_back(std::move(notification));
}
void Notifications::CancelCategory(const std::string& id) {
  std::erase_if(_all, [&](const Notification& other) { return other.Kind.Id == id && !IsDelivered(other); });
}
void Notifications::CancelAll() {
  std::erase_if(_all, [](const Notification& other) { return !IsDelivered(other); });
}
void Notifications::ClearDelivered() {
  std::erase_if(_all, IsDelivered);
}
}  // namespace engine
