/*
 * Decides whether a lesson is due: its own IsWanted has the sole say if set, otherwise the live
 * event decides, and no event means no.
 */
#include "mainscene/tutorials/DisplayLesson.h"

#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"

namespace game {
bool DisplayLesson::IsDue() const {
  if (IsWanted) return IsWanted();
  auto* event = GameEventCallbackService::Instance().FindEvent(EventType);
  return event && event->ShouldShowTutorial();
}
}  // namespace game
