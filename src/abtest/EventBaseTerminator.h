#pragma once
#include <cstdint>

#include "player/TimeService.h"

namespace game {
// What becomes of a live event when the test ends that governs it: the next catalogue brings its usual data. The reset
// of such a test in AbTestTypes.cpp calls
//   EventBaseTerminator<MarathonEventService, MarathonEventDao>::InvalidateAndResetDependents();
template <class EventService, class EventDao>
struct EventBaseTerminator {
  static void InvalidateAndResetDependents() {
    auto& events = EventDao::Instance();
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    for (const auto& event : events.GetAllNotFinishedEntities())
      if (now < event->StartTime)
        events.DeleteEntity(event);
      else
        events.SetEntityDirty(event);
    EventService::Instance().OnAbTestTerminated();
  }
};
}  // namespace game
