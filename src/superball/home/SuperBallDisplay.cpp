/*
 * Puts the super ball tile on the home screen, or a locked one before the required level, and
 * shows the progress in it. The service holds two numbers, the progress reached and the progress
 * last shown, and the tile chooses its animation by comparing them. ResetView draws the last shown
 * value after a load, while UpdateView and AnimateProgress move on to the reached one. Data
 * changes arrive twice: the display service rebuilds the tiles, and a living tile redraws itself.
 */
#include "superball/home/SuperBallDisplay.h"

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "events/EventType.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/PassiveDisplay.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "superball/SuperBallService.h"

namespace game {
COMPONENT(SuperBallDisplay);
OPERATION(SuperBallDisplay, PlayDeactivationParticle);
OPERATION(SuperBallDisplay, DeactivationCompleted);

namespace {
const std::string Folder = "UI/MainScene/MenuDisplay/";

class SuperBallDisplayService final : public IPrioritizableDisplayService {
 public:
  SuperBallDisplayService() {
    // A change of data can unlock the tile or take it away, so the whole row of displays is built
    // again.
    _dataChanged = SuperBallService::Instance().OnCurrentDataChanged.Subscribe(
        {this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
  }
  // Adds nothing if the ball is not available, has not been joined, or is locked with the locked
  // view turned off.
  void InitializeDisplay(int order) override {
    auto& displays = MenuDisplayService::Instance();
    const auto& superBall = SuperBallService::Instance();
    if (superBall.IsLevelRequirementHasPassed()) {
      auto& tile = Instantiate<SuperBallDisplay>(Folder + "Displays/SuperBallDisplay", &displays.DisplayContainer());
      displays.AddDisplay(DisplayType::SuperBall, tile);
      tile.Initialize(order);
    } else if (superBall.ShouldShowLockedDisplay()) {
      auto& tile =
          Instantiate<PassiveDisplay>(Folder + "LockedDisplays/SuperBallLockedDisplay", &displays.DisplayContainer());
      displays.AddDisplay(DisplayType::SuperBall, tile);
      tile.Initialize(order, superBall.UnlockLevel(), FastLocalize::Get("super_ball"));
    }
  }
  // True for a locked ball as well, since it counts from the level requirement on.
  bool IsOpenAndAvailable() override { return SuperBallService::Instance().IsOpenAndAvailable(); }
  bool IsReadyToOpenFirstTime() override { return false; }
  bool CanBlockOthersInSamePlace() override { return true; }

 private:
  Subscription _dataChanged;
};
// The service is built by the lambda when asked for, so its constructor does not subscribe during
// program start.
const Listed<HomeDisplay> Tile{{DisplayType::SuperBall, [] { return std::make_unique<SuperBallDisplayService>(); }}};
// The tap opens the tile's own dialog, which goes on with the lesson.
const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::SuperBall, EventType::SuperBall, DisplayType::SuperBall,
                                    nullptr,
                                    [] { return SuperBallService::Instance().ShouldShowMainSceneTutorial(); }}};

// The first and the last level fill a quarter each.
float FillRatio(int progress) {
  // One level is a step of 0.1, so progress 3 goes in as 0.3 before the helper reshapes it.
  constexpr float each = 1.f / SuperBallService::LevelCountToActivate;
  return MathUtils::GetFillRatio(float(progress) * each, each, each, 0.25f, 0.25f);
}
}  // namespace

void SuperBallDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  _dataChanged = SuperBallService::Instance().OnCurrentDataChanged.Subscribe({this, [this] { ResetView(); }});
  // The subscription covers later changes only, so the first view is drawn here.
  ResetView();
}
// Progress that the tile has not shown yet counts as seen.
void SuperBallDisplay::Destroyed() {
  EventDisplayBase::Destroyed();
  _fillTween.Kill();
  // Find returns null once the service is gone, for example when the game shuts down.
  if (auto* superBall = SuperBallService::Find()) superBall->OnDisplaySeen();
}

void SuperBallDisplay::GetTouchAction(bool) {
  SuperBallService::Instance().OnDisplayClick();
}
void SuperBallDisplay::PlayIdleAnimation() {
  _animator->SetTrigger("Idle");
}

// Progress is shown by its flow task, a loss at once.
void SuperBallDisplay::ResetView() {
  auto& superBall = SuperBallService::Instance();
  const int seen = superBall.LastSeenProgress(), now = superBall.CurrentProgress();
  Show(superBall.IsLevelRequirementHasPassed());
  _fillTween.Kill();
  // Drawn from the old value on purpose: after the tenth win it shows 9, and AnimateProgress fills
  // the rest.
  SetFill(FillRatio(seen));
  ShowText();
  // Seen 10 and now 0 plays the loss; 10 and 10 shows the ball awake; 9 and 10 stays asleep until
  // UpdateView wakes it.
  _animator->Play(seen > now                                                     ? "Deactivation"
                  : seen == now && now == SuperBallService::LevelCountToActivate ? "Awake"
                                                                                 : "Asleep");
  // With wins still to show, the old value is kept, or the flow task would have no step to
  // animate.
  if (seen >= now) superBall.OnDisplaySeen();
}
void SuperBallDisplay::ShowText() {
  View().ShowText(
      fmt::format("{}/{}", SuperBallService::Instance().LastSeenProgress(), SuperBallService::LevelCountToActivate));
}
void SuperBallDisplay::SetFill(float ratio) {
  // Remembered because the tween reads it as its starting point.
  _fill = ratio;
  MaterialValues fill;
  fill.Set("_RevealValue", ratio);
  _ring->SetOverrides(std::move(fill));
}
void SuperBallDisplay::AnimateProgress() {
  auto& superBall = SuperBallService::Instance();
  // Must come before ShowText, which prints the last seen number; otherwise the text would stay
  // one win behind the ring.
  superBall.OnDisplaySeen();
  ShowText();
  // Stops a fill that is still running, so that two tweens do not write the ring at once. The new
  // one goes on from the ratio reached so far.
  _fillTween.Kill();
  _fillTween = Tween::To(this, [this] { return _fill; }, [this](float ratio) { SetFill(ratio); },
                         FillRatio(superBall.CurrentProgress()), 0.4f);
}
// Called when the won level has flown into the tile.
void SuperBallDisplay::UpdateView() {
  // Played before the progress is marked as seen; on the tenth win the state is active already, so
  // the tile wakes as the ring fills.
  _animator->Play(SuperBallService::Instance().IsSuperBallActive() ? "Activation" : "Asleep");
  AnimateProgress();
}

// Gives the animation a short start before the burst. The claim task opens its dialog as soon as
// this returns, without waiting for the particles to end.
Routine SuperBallDisplay::WaitUntilActivationAnimationTriggered() {
  co_await Seconds(0.05);
  _activationParticle->Play();
}
void SuperBallDisplay::PlayDeactivationParticle() {
  _deactivationSmoke->Play();
}
}  // namespace game
