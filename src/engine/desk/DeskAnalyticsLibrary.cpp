#include "engine/desk/DeskAnalyticsLibrary.h"

#include <nlohmann/json.hpp>

#include "engine/Engine.h"
#include "engine/desk/Remember.h"
#include "engine/device/KeptId.h"
#include "engine/files/Preferences.h"

namespace engine {
constexpr auto DeviceIdKey = "AnalyticsDeviceId", UserIdKey = "AnalyticsUserId";

void DeskAnalyticsLibrary::StartSession(std::string address, std::string key) {
  _outbox.SetAddress(std::move(address), std::move(key));
}

static std::string ToJson(const AnalyticsLibrary::Event& event) {
  nlohmann::ordered_json json{{"n", event.Name}};
  const auto add = [&](const char* key, const auto& value) {
    if (value) json[key] = *value;
  };
  add("l", event.Level);
  add("v", event.Value);
  add("st1", event.Text1);
  add("st2", event.Text2);
  add("st3", event.Text3);
  add("data", event.Data);
  return json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}
void DeskAnalyticsLibrary::SendEvent(Event event) {
  _outbox.Add(ToJson(event));
  const std::lock_guard lock(_mutex);
  Remember(_events, std::move(event));
}
std::vector<AnalyticsLibrary::Event> DeskAnalyticsLibrary::Events() const {
  const std::lock_guard lock(_mutex);
  return _events;
}

void DeskAnalyticsLibrary::ClearData() {
  const std::lock_guard lock(_mutex);
  _events.clear();
  for (const auto* key : {DeviceIdKey, UserIdKey}) Preferences::Instance().Delete(key);
}

std::string DeskAnalyticsLibrary::DeviceId() const {
  return KeptId(DeviceIdKey);
}
std::string DeskAnalyticsLibrary::AnalyticsUserId() const {
  return KeptId(UserIdKey);
}

void DeskAnalyticsLibrary::RequestAdvertisingId() {
  if (!_advertisingId.empty()) engine::Engine::Instance().PostToMain([this] { AdvertisingIdReceived(_advertisingId); });
}
}  // namespace engine
