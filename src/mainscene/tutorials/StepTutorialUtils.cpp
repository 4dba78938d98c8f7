/*
 * Opens the step tutorial that belongs to an event and records that it was shown. The dialog's
 * name comes from the list of DisplayLesson entries, so lessons and info buttons share one source.
 */
#include "mainscene/tutorials/StepTutorialUtils.h"

#include "database/dao/GeneralDao.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
void StepTutorialUtils::ShowEventTutorial(int eventType, Callback<> onClose) {
  const auto& lessons = Listed<DisplayLesson>::All();
  // The first entry with this event type counts. It must exist and name a dialog, or the assertion
  // fails.
  const auto lesson = std::ranges::find(lessons, eventType, &DisplayLesson::EventType);
  Assert(lesson != lessons.end() && lesson->Dialog, "an event has no step tutorial");
  DialogService::Instance().OpenDialog<GenericStepTutorialDialog>(std::string("Dialogs/Tutorial/") + lesson->Dialog,
                                                                  std::move(onClose));
  // Recorded on opening, without waiting for the player to close the dialog.
  SetEventTutorialAsShown(eventType);
}
void StepTutorialUtils::SetEventTutorialAsShown(int eventType) {
  // A live event records it itself; if there is none of that type, GeneralDao does.
  if (auto* event = GameEventCallbackService::Instance().FindEvent(eventType)) return event->SetTutorialAsShown();
  GeneralDao::Instance().SetEventTutorialAsShown(eventType);
}
}  // namespace game
