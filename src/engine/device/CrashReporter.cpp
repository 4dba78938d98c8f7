#include "engine/device/CrashReporter.h"

#include <nlohmann/json.hpp>

#include "engine/device/KeptId.h"
#include "engine/device/Remember.h"

namespace engine {
using Json = nlohmann::ordered_json;

static std::string ToJson(const CrashReporter::Report& report, const std::map<std::string, std::string>& keys) {
  Json json{{"name", report.Name}, {"values", Json::object()}, {"keys", keys}};
  for (const auto& [key, value] : report.Values) std::visit([&](const auto& is) { json["values"][key] = is; }, value);
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void CrashReporter::LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values) {
  if (!_collects) return;
  const std::lock_guard lock(_mutex);
  Remember(_reports, {std::move(name), std::move(values)});
  _outbox.Add(ToJson(_reports.back(), _keys));
}
void CrashReporter::LogException(std::string text) {
  LogEvent("exception", {{"text", std::move(text)}});
}
std::vector<CrashReporter::Report> CrashReporter::Reports() const {
  const std::lock_guard lock(_mutex);
  return _reports;
}

void CrashReporter::SetKey(const std::string& key, std::string text) {
  const std::lock_guard lock(_mutex);
  _keys[key] = std::move(text);
}
std::map<std::string, std::string> CrashReporter::Keys() const {
  const std::lock_guard lock(_mutex);
  return _keys;
}

std::string CrashReporter::InstanceId() const {
  return KeptId("CrashReporterId");
}
}  // namespace engine
