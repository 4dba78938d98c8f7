#include "engine/desk/DeskCrashReporter.h"

#include <nlohmann/json.hpp>

#include "engine/desk/Remember.h"
#include "engine/device/KeptId.h"

namespace engine {
using Json = nlohmann::ordered_json;

static std::string ToJson(const DeskCrashReporter::Report& report, const std::map<std::string, std::string>& keys) {
  Json json{{"name", report.Name}, {"values", Json::object()}, {"keys", keys}};
  for (const auto& [key, value] : report.Values) std::visit([&](const auto& is) { json["values"][key] = is; }, value);
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void DeskCrashReporter::LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values) {
  if (!_collects) return;
  const std::lock_guard lock(_mutex);
  Remember(_reports, {std::move(name), std::move(values)});
  _outbox.Add(ToJson(_reports.back(), _keys));
}
void DeskCrashReporter::LogException(std::string text) {
  LogEvent("exception", {{"text", std::move(text)}});
}
std::vector<DeskCrashReporter::Report> DeskCrashReporter::Reports() const {
  const std::lock_guard lock(_mutex);
  return _reports;
}

void DeskCrashReporter::SetKey(const std::string& key, std::string text) {
  const std::lock_guard lock(_mutex);
  _keys[key] = std::move(text);
}
std::map<std::string, std::string> DeskCrashReporter::Keys() const {
  const std::lock_guard lock(_mutex);
  return _keys;
}

std::string DeskCrashReporter::InstanceId() const {
  return KeptId("CrashReporterId");
}
}  // namespace engine
