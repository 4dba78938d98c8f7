/*
 * Runs the dialog that is open during the race. Initialize wires the buttons, draws the road and
 * the standings and, when it is due, starts the lesson about the road. Asking for the players
 * first calls OnOpened, which lets the event service claim the steps reached, and the answer comes
 * to OnStandingsReceived. Close then lets HelmetRushFlow show what was paid.
 */
#include "events/helmetrush/HelmetRushInfoDialog.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "events/helmetrush/HelmetRushMultiplierBar.h"
#include "events/rewards/PersonalRoadLesson.h"
#include "mainscene/rewards/FillBar.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(HelmetRushInfoDialog);

HelmetRushInfoDialog::HelmetRushInfoDialog() = default;
HelmetRushInfoDialog::~HelmetRushInfoDialog() = default;

void HelmetRushInfoDialog::Initialize() {
  auto& event = HelmetRushEventService::Instance();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::HelmetRush); }});
  RoadButton().AssignAction({this, [this] {
    // Only the first press during the lesson opens the road as a lesson. The flag set next is what
    // the lesson polls.
    HelmetRushFlow::OpenRoad(_lesson && !_isRoadOpened);
    _isRoadOpened = true;
  }});
  _timer->Initialize([] { return HelmetRushEventService::Instance().RemainingTime(); }, {});
  _multiplierBar->Show(event.CurrentWinStreak(), false, false);
  // Read before the standings are asked for, because OnOpened leads to OnInfoDialogShown, which
  // marks the dialog as seen.
  _isFirstTime = !event.HasSeenInfoDialog();
  ShowStandings(false);
  _engines = &Object().Add<AudioSource>();
  // Must run after _engines is set, or no sound starts, and before the lesson is made, because it
  // drops the lesson.
  Enabled();
  if (event.IsMarathonTutorialDue()) {
    _lesson =
        std::make_unique<PersonalRoadLesson>(Road(), "helmet_rush_marathon_tutorial", [this] { return _isRoadOpened; });
    Start(Teach());
    event.OnMarathonTutorialShown();
  }
}
// Also called when a dialog that covered this one has closed.
void HelmetRushInfoDialog::Enabled() {
  _lesson.reset();  // the lesson ended when the dialog was covered
  if (_engines) AudioService::Instance().PlayExternal(*_engines, AudioTag::Helmet_Rush_Dialog_Idle, true);
}
void HelmetRushInfoDialog::OnOpened() {
  HelmetRushEventService::Instance().OnInfoDialogShown(CloseOffline());
}
void HelmetRushInfoDialog::OnStandingsReceived(const Participants&, const EventStandings::Players&) {
  if (_isFirstTime && !_lesson) Standings().ExplainRewards();
}
Routine HelmetRushInfoDialog::Teach() {
  co_await _lesson->StartInDialog();
  _lesson.reset();
}

void HelmetRushInfoDialog::Close(bool animate) {
  HelmetRushStandingsDialog::Close(animate);
  HelmetRushFlow::ShowPaid();
}
}  // namespace game
