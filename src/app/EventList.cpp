#include "app/EventList.h"

#include <cstdio>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/Engine.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/desk/DeskAttributionKit.h"
#include "engine/desk/DeskCrashReporter.h"

using namespace engine;
using Json = nlohmann::ordered_json;

// Leaves out what was printed before, such as the ids of the device.
static void PrintData(const std::string& text, std::set<std::string>& known) {
  const Json data = Json::parse(text);
  for (const auto& [key, value] : data.items())
    if (const std::string line = key + " " + value.dump(); known.insert(line).second)
      std::printf("    %s\n", line.c_str());
}

void PrintEvents(Engine& engine) {
  engine.NotifyPause(true);
  engine.Frame(1.0 / 60);
  std::puts("Analytics:");
  std::set<std::string> known;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events()) {
    const auto number = [](std::optional<int> value) { return value ? std::to_string(*value) : "-"; };
    std::printf("%s  level %s, value %s, texts %s | %s | %s\n", event.Name.c_str(), number(event.Level).c_str(),
                number(event.Value).c_str(), event.Text1.value_or("-").c_str(), event.Text2.value_or("-").c_str(),
                event.Text3.value_or("-").c_str());
    if (event.Data) PrintData(*event.Data, known);
  }
  std::puts("Attribution:");
  for (const auto& event : DeskAttributionKit::Instance().Events())
    std::printf("%s  %s\n", event.Name.c_str(), Json(event.Parameters).dump().c_str());
  std::puts("Crash reporter:");
  for (const auto& report : DeskCrashReporter::Instance().Reports()) {
    Json values = Json::object();
    for (const auto& [key, value] : report.Values) std::visit([&](const auto& is) { values[key] = is; }, value);
    std::printf("%s  %s\n", report.Name.c_str(), values.dump(-1, ' ', false, Json::error_handler_t::replace).c_str());
  }
}
