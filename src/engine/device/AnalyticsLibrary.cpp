#include "engine/device/AnalyticsLibrary.h"

#include "engine/Engine.h"
#include "engine/core/Guid.h"
#include "engine/files/Preferences.h"

namespace engine {
constexpr auto DeviceIdKey = "AnalyticsDeviceId", UserIdKey = "AnalyticsUserId";

void AnalyticsLibrary::SendEvent(Event event) {
  const std::lock_guard lock(_mutex);
  _events.push_back(std::move(event));
}
std::vector<AnalyticsLibrary::Event> AnalyticsLibrary::Events() const {
  const std::lock_guard lock(_mutex);
  return _events;
}

void AnalyticsLibrary::ClearData() {
  const std::lock_guard lock(_mutex);
  _events.clear();
  _userId.reset();
  _deviceInfo.clear();
  for (const auto* key : {DeviceIdKey, UserIdKey}) Preferences::Instance().Delete(key);
}

static std::string KeptId(const char* key) {
  auto& preferences = Preferences::Instance();
  if (!preferences.Has(key)) {
    preferences.SetText(key, NewGuid());
    preferences.Save();
  }
  return preferences.Text(key);
}
std::string AnalyticsLibrary::DeviceId() const {
  return KeptId(DeviceIdKey);
}
std::string AnalyticsLibrary::AnalyticsUserId() const {
  return KeptId(UserIdKey);
}

void AnalyticsLibrary::RequestAdvertisingId() {
  if (!_advertisingId.empty()) engine::Engine::Instance().PostToMain([this] { AdvertisingIdReceived(_advertisingId); });
}
}  // namespace engine
