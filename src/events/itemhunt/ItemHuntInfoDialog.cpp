#include "events/itemhunt/ItemHuntInfoDialog.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/itemhunt/ItemHuntBoostBar.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
COMPONENT(ItemHuntInfoDialog);

namespace {
// Explains, when the bar is full for the first time, what fills it and what it is good for.
class ItemHuntBoostTutorial final : public TutorialBase {
 public:
  explicit ItemHuntBoostTutorial(ItemHuntBoostBar& bar) : _bar(&bar) {}
  Routine Start() override {
    constexpr float z = 25;  // in front of the dialogs
    SetTouchesOff(true);
    co_await Seconds(1 / 3.f);
    SetTouchesOff(false);
    auto& dark = InstantiateTutorialBackground(z);
    dark.SetTarget(_bar->Object().Position(), Vec2(0));
    dark.FadeIn();
    InstantiateTutorialScreenwideButton(z).Initialize({this, [this] { _isTapped = true; }});
    Lift(_bar->Object());
    auto& bubble = InstantiateTutorialBubble(z);
    constexpr float aboveEdge = 2.8f;
    Keep(TutorialUtils::InstantiateTutorialTapToContinue(z))
        .SetPosition({0, CameraService::Instance().GetBottomPosition(true) + aboveEdge, 0});
    co_await Explain(bubble, "item_hunt_boost_tutorial");
    bubble.Show(false);
    _bar->Activate();
    co_await Until([this] { return !_bar || !_bar->IsFilling(); });
    bubble.Show(true);
    co_await Explain(bubble, "item_hunt_boost_tutorial_2");
    Destroy();
  }

 private:
  Wait Explain(TutorialBubble& bubble, const char* term) {
    _isTapped = false;
    const Vec3 bar = _bar->Object().Position();
    bubble.SetData({0, bar.y - 4, bar.z}, {8, 2.2f}, FastLocalize::Get(term), {.Direction = Direction::Down});
    bubble.SetArrowXOffset(bar.x);
    return Until([this] { return _isTapped; });
  }

  const Ref<ItemHuntBoostBar> _bar;
  bool _isTapped = false;
};
}  // namespace

ItemHuntInfoDialog::ItemHuntInfoDialog() = default;
ItemHuntInfoDialog::~ItemHuntInfoDialog() = default;

void ItemHuntInfoDialog::Initialize(bool isActivation, bool isLesson) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::ItemHunt); }});
  _timer->Initialize([] { return ItemHuntEventService::Instance().RemainingTime(); }, {});
  BoostBar().Initialize(isActivation);
  ShowStandings();
  _machine = &Object().Add<AudioSource>();
  Enabled();
  if (isLesson) {
    _lesson = std::make_unique<ItemHuntBoostTutorial>(BoostBar());
    Start(Teach());
  } else if (isActivation) {
    BoostBar().Activate();
  }
}
Routine ItemHuntInfoDialog::Teach() {
  co_await _lesson->StartInDialog();
  _lesson.reset();
}
// Also called when a dialog that covered this one has closed.
void ItemHuntInfoDialog::Enabled() {
  // The lesson ended when the dialog was covered, perhaps before it had shown the boost that is running.
  if (std::exchange(_lesson, nullptr)) BoostBar().Initialize(false);
  const bool isActive = ItemHuntEventService::Instance().IsBoostModeActive();
  if (_machine)
    AudioService::Instance().PlayExternal(
        *_machine, isActive ? AudioTag::ItemHuntActiveIdle : AudioTag::ItemHuntInactiveIdle, true);
}
}  // namespace game
