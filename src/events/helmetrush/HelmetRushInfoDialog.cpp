#include "events/helmetrush/HelmetRushInfoDialog.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "events/helmetrush/HelmetRushMultiplierBar.h"
#include "events/helmetrush/HelmetRushRewardDialog.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/FillBar.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
COMPONENT(HelmetRushInfoDialog);

namespace {
// Lets the player open the list of his own rewards.
class HelmetRushTutorial final : public TutorialBase {
 public:
  HelmetRushTutorial(SceneObject& road, std::function<bool()> isOpened)
      : _road(&road), _isOpened(std::move(isOpened)) {}
  Routine Start() override {
    constexpr float z = 25;  // in front of the dialogs
    SetTouchesOff(true);
    co_await Seconds(1 / 3.f);
    SetTouchesOff(false);
    if (!_road) co_return;
    const Vec3 place = _road->Position();
    auto& dark = InstantiateTutorialBackground(z);
    dark.SetTarget(place, Vec2(0));
    dark.FadeIn();
    Lift(*_road);
    InstantiateTutorialBubble(z).SetData(place - Vec3(0, 4.8f, 0), {6.8f, 2.2f},
                                         FastLocalize::Get("helmet_rush_marathon_tutorial"),
                                         {.Direction = Direction::Down});
    InstantiateTutorialArrow(z).SetTarget(place - Vec3(0, 0.8f, 0), 0);
    co_await WaitForAction(_road, _isOpened);
    Destroy();
  }

 private:
  const Ref<SceneObject> _road;
  const std::function<bool()> _isOpened;
};
}  // namespace

HelmetRushInfoDialog::HelmetRushInfoDialog() = default;
HelmetRushInfoDialog::~HelmetRushInfoDialog() = default;

void HelmetRushInfoDialog::Initialize() {
  auto& event = HelmetRushEventService::Instance();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::HelmetRush); }});
  RoadButton().AssignAction({this, [this] {
                               HelmetRushRewardDialog::Open(_lesson && !_isRoadOpened);
                               _isRoadOpened = true;
                             }});
  _timer->Initialize([] { return HelmetRushEventService::Instance().RemainingTime(); }, {});
  _multiplierBar->Show(event.CurrentWinStreak(), false, false);
  _isFirstTime = !event.HasSeenInfoDialog();
  ShowStandings(false);
  _engines = &Object().Add<AudioSource>();
  Enabled();
  if (event.IsMarathonTutorialDue()) {
    _lesson = std::make_unique<HelmetRushTutorial>(Road(), [this] { return _isRoadOpened; });
    Start(Teach());
    event.OnMarathonTutorialShown();
  }
}
// Also when it comes back from below another dialog.
void HelmetRushInfoDialog::Enabled() {
  if (_engines) AudioService::Instance().PlayExternal(*_engines, AudioTag::Helmet_Rush_Dialog_Idle, true);
}
void HelmetRushInfoDialog::OnOpened() {
  HelmetRushEventService::Instance().OnInfoDialogShown(CloseOffline());
}
void HelmetRushInfoDialog::OnStandingsReceived(const Participants&, const EventStandings::Players&) {
  if (_isFirstTime && !_lesson) Standings().ExplainRewards();
}
Routine HelmetRushInfoDialog::Teach() {
  co_await _lesson->Start();
  _lesson.reset();
}

void HelmetRushInfoDialog::Close(bool animate) {
  HelmetRushStandingsDialog::Close(animate);
  HelmetRushFlow::ShowPaid();
}
}  // namespace game
