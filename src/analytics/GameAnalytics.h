#pragma once
#include "analytics/Payload.h"

namespace game {
// One of the short texts of an event. Numbers are written as they are read, flags as "1" and "0".
class EventText : public std::optional<std::string> {
 public:
  EventText() = default;
  EventText(std::string text) : optional(std::move(text)) {}
  EventText(std::string_view text) : optional(text) {}
  EventText(const char* text) : optional(text) {}
  EventText(bool flag) : optional(flag ? "1" : "0") {}
  EventText(std::integral auto number) : optional(std::to_string(number)) {}
};

// An event for the analytics library. Each feature sends its events from a source file of its own: docs/analytics.md
// has an example.
struct AnalyticsEvent {
  std::string Name;
  std::optional<int> Level = CurrentLevel();  // the player's
  std::optional<int> Value{};
  EventText Text1{}, Text2{}, Text3{};
  Payload Data{};  // an empty one is left out

 private:
  static std::optional<int> CurrentLevel();
};

// The functions that send events to the maker's analytics library. They return at once.
//   GameAnalytics::Send({.Name = "RateUsPopup", .Text1 = hasAgreed, .Data = JsonBaseData()});
namespace GameAnalytics {
void Send(AnalyticsEvent event);

// Something is wrong with a level file. `requestId` names the request for new files that has failed. It is "-1" if the
// error comes while a level is loaded. Without a record the event has the base data.
void SendDynamicLevelsErrorData(const std::string& requestId, int errorCode, const std::string& message,
                                Payload record = {});
// `performanceLevel` is 1 if somebody has changed the stored inventory, and 2 if a clock has jumped.
void SendDevicePerformanceData(int performanceLevel);
}  // namespace GameAnalytics

// The device, the installation and the player's level, with which the data of all events begin.
Payload JsonBaseData();
// The same with the level that is loaded.
Payload JsonBaseWithLevelInfoData();
}  // namespace game
