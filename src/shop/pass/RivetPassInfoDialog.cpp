/*
 * Shows the road of rewards as a scrolling list, with a buckle between reached and locked steps.
 * Initialize builds the list at the progress last seen, then starts one flow: the tutorial, the
 * unlocking after a purchase, or a replay of the new stars. While a replay or an unlocking runs,
 * input is locked, and the flow itself lifts the lock at its end. All movement of the buckle goes
 * through PutBuckle, which also places the mask and scrolls the list, using the edges that
 * CreateEntries has recorded.
 */
#include "shop/pass/RivetPassInfoDialog.h"

#include <AudioTags.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/pass/RivetPassProgressBar.h"
#include "shop/pass/RivetPassPurchaseFlow.h"
#include "shop/pass/RivetPassRewardEntry.h"
#include "shop/pass/RivetPassTooltip.h"
#include "shop/pass/RivetPassTutorialController.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(RivetPassInfoDialog);

namespace {
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}
// Many rivets are driven in faster.
float SpeedFor(int stepCount) {
  // Whole-number division raises the speed every second step: 1 step gives 1, 3 give 1.1, 7 give
  // 1.3, and 11 or more stay at 1.5.
  return 1 + 0.1f * float(std::clamp((stepCount - 1) / 2, 0, 5));
}
}  // namespace

void RivetPassInfoDialog::Initialize(RivetPassInfoDialogOpenReason reason) {
  using enum RivetPassInfoDialogOpenReason;
  _closeButton->AssignAction({this, [this] { Close(); }});
  for (ActionButton* explains : {_infoButton.Get(), &_horizontalProgressBar->RewardDisplayButton()})
    explains->AssignAction({this, [] { Pass().ShowThreeStepTutorial(); }});
  _activateButton->AssignAction({this, [] { BuyPremiumPass("INFO_DIALOG"); }});
  _lockLine->AssignAction(
      {this, [this] { RivetPassTooltip::ShowText(*_lockLine, _lockLine->Object(), "collect_more_star_to_unlock"); }});
  _timer->Initialize([] { return Pass().RemainingTime(); }, {});
  _passChanged = Pass().OnCurrentEventChanged.Subscribe({this, [this] { ShowPurchaseEntry(); }});
  ShowPurchaseEntry();

  // After a purchase everything counts as seen, so the list starts at its final place and only the
  // unlocking plays.
  const int seen = reason == AfterPurchase ? Pass().TotalProgress() : Pass().LastSeenProgress();
  const int now = Pass().TotalProgress();
  const int seenSteps = Pass().Data().PlaceOf(seen).Step, steps = Pass().Data().PlaceOf(now).Step;
  // Must run before SetReachedSteps and FitScreen, which need the entries and their edges.
  CreateEntries(steps);
  _screenChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] { FitScreen(); }});
  SetReachedSteps(seenSteps, false);
  // Set before FitScreen, which puts the buckle at this value.
  _buckle = float(seenSteps);
  FitScreen();
  _horizontalProgressBar->Show(seen);

  if (reason == Tutorial || Pass().GetState() == RivetPassEventState::WaitingForTutorial) {
    Pass().OnInfoDialogExplained();
    SetReachedSteps(steps, false);
    _tutorial = std::make_unique<RivetPassTutorialController>(*this);
  } else if (reason == AfterPurchase) {
    Play(UnlockPremiumRewards(steps));
  } else if (now > seen) {
    Play(Replay(seen, now));
  }
  // Comes last, because the seen progress had to be read above; the replay holds its own copies of
  // both numbers.
  Pass().OnProgressSeen();
}
void RivetPassInfoDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  // Locks only if the flow still runs. One that has already ended would never lift the lock.
  if (_flow.IsRunning()) SetBusy(true);
  if (_tutorial) Play(Explain());
}
// The flow goes on while the dialog is hidden.
void RivetPassInfoDialog::Play(Routine flow) {
  _flow = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, std::move(flow));
}
Routine RivetPassInfoDialog::Explain() {
  co_await _tutorial->StartInDialog();
  // Dropping the tutorial also makes the back button work again, which CloseByBackButton ignores
  // until then.
  _tutorial.reset();
}
void RivetPassInfoDialog::Close(bool animate) {
  // These would go on until the frame ends, and read a pass that may be gone.
  _flow.Destroy();
  _horizontalProgressBar->StopReplay();
  _buckleMove.Kill();
  DialogBase::Close(animate);
  Pass().ShowClaimedRewards();
}
bool RivetPassInfoDialog::CloseByBackButton() {
  return !_tutorial && DialogBase::CloseByBackButton();
}
void RivetPassInfoDialog::Destroyed() {
  DialogBase::Destroyed();
  // The dialog can go without Close, and the flow belongs to the scene and not to the dialog, so
  // it would go on using a destroyed object.
  _flow.Destroy();
  _tutorial.reset();
}

void RivetPassInfoDialog::ShowPurchaseEntry() {
  _activateButtonContainer->SetActive(Pass().ShouldShowPurchaseEntry());
  _goldenNameContainer->SetActive(Pass().IsPremium());
  if (Pass().IsPremium()) PassGoldenNameUtils::HandleGoldenName(*_goldenName);
}

// What stands above the list keeps its size, and the list takes the rest.
void RivetPassInfoDialog::FitScreen() {
  const auto& camera = CameraService::Instance();
  const float top = camera.GetTopPosition(true), bottom = camera.GetBottomPosition(false);
  constexpr float headHeight = 5.1f;
  _top->SetLocalPosition({0, top, 0});
  ModalBackdropService::CoverScreen(*_background);
  // With the top at 9.6 and the bottom at -9.6, the list is 19.2 - 5.1 = 14.1 high and centred at
  // -2.55. Each side then covers half the width, a quarter away from the middle.
  const Vec2 window(camera.ScreenWidth(), top - headHeight - bottom);
  SceneObject& list = _scrollableArea->Object();
  list.SetLocalPosition({0, bottom + window.y / 2, 0});
  list.Get<RectFrame>()->SetSize(window);
  _scrollableArea->Window().SetSize({window.x, window.y, 1});
  for (const auto& [side, sign] : {std::pair(_freeSide, -1.f), {_premiumSide, 1.f}}) {
    side->SetLocalPosition({sign * window.x / 4, 0, 0});
    side->Get<SpriteRenderer>()->SetSize({window.x / 2, window.y});
  }
  // The scroll position and the mask depend on the window's size, so both are computed anew.
  PutBuckle(_buckle);
}

// All normal steps, and of the extra ones those that are reached and the next one.
void RivetPassInfoDialog::CreateEntries(int reachedSteps) {
  const auto& data = Pass().Data();
  // With 30 normal steps of 40 in all, 12 reached steps give 31 entries, 33 give 34, and 40 stay
  // at 40.
  const int count =
      std::clamp(reachedSteps + 1, data.NormalStepCount() + std::min(data.ExtraStepCount(), 1), data.StepCount());
  constexpr float atEnds = 0.8f;
  _scrollContent->AddSpace(atEnds);
  // Holds one edge more than there are entries: _edges[i] lies above step i and the last one below
  // the final step. Values fall, as the list grows downwards.
  _edges = {-atEnds};
  for (int step = 0; step < count; ++step) {
    const bool isExtra = step >= data.NormalStepCount();
    auto& entry = Instantiate<RivetPassRewardEntry>(isExtra ? "Dialogs/RivetPass/InfoDialog/RivetPassExtraRewardEntry"
                                                            : "Dialogs/RivetPass/InfoDialog/RivetPassRewardEntry",
                                                    &_scrollContent->Object());
    entry.Initialize(step, *_scrollableArea);
    _scrollContent->AddChild(*entry.Object().Get<RectFrame>());
    _entries.push_back(&entry);
    _edges.push_back(-_scrollContent->GetHeight());
  }
  _scrollContent->AddSpace(atEnds);
}
float RivetPassInfoDialog::EdgeBefore(float step) const {
  const float last = float(_edges.size() - 1), place = std::clamp(step, 0.f, last);
  // A step of 2.25 lies a quarter of the way from edge 2 to edge 3. At the last edge both indices
  // are the same, so nothing is read past the end.
  const size_t before = size_t(place), after = std::min(before + 1, _edges.size() - 1);
  return std::lerp(_edges[before], _edges[after], place - float(before));
}

// The list follows, so that the buckle stays in sight.
void RivetPassInfoDialog::PutBuckle(float step) {
  constexpr float belowMiddle = 0.12f;  // share of the window: leaves more room for the steps that are reached
  _buckle = step;
  const float edge = EdgeBefore(step), end = _edges.back(), window = _scrollableArea->Window().Size().y;
  const bool isComplete = step >= float(Pass().Data().StepCount());
  _lockLine->Object().SetActive(!isComplete);
  _lockLine->Object().SetLocalPosition({0, edge, 0});
  _progressMask->Object().SetActive(!isComplete);
  // The mask reaches one window beyond the last entry, so its lower end stays out of sight. With
  // the edge at -10, the end at -40 and a window of 14, it is 44 high and spans -10 to -54.
  const float height = edge - end + window;
  _progressMask->SetSize({CameraService::Instance().ScreenWidth(), height});
  _progressMask->Object().SetLocalPosition({0, edge - height / 2, 0});
  _scrollableArea->SetScrollPosition({0, _scrollableArea->WindowCentre().y - edge - belowMiddle * window, 0}, true);
}
void RivetPassInfoDialog::SetReachedSteps(int steps, bool animate) {
  _reachedSteps = steps;
  for (const auto& entry : _entries) entry->SetReachedSteps(steps, animate);
}
// The close button is left out, so the player can leave during an animation.
void RivetPassInfoDialog::SetBusy(bool isBusy) {
  SetScrollEnabled(!isBusy);
  for (auto* row : _scrollableArea->Object().GetAllInTree<InteractableObject>()) row->SetBusy(isBusy);
  for (ActionButton* button :
       {_infoButton.Get(), _activateButton.Get(), &_horizontalProgressBar->RewardDisplayButton()})
    button->SetEnabled(!isBusy);
}
void RivetPassInfoDialog::SetScrollEnabled(bool enabled) {
  _scrollableArea->SetEnabled(enabled);
}

Routine RivetPassInfoDialog::Replay(int from, int to) {
  constexpr float beforeStart = 0.35f;
  const int fromStep = Pass().Data().PlaceOf(from).Step, toStep = Pass().Data().PlaceOf(to).Step;
  const float speed = SpeedFor(toStep - fromStep);
  co_await Seconds(beforeStart);
  co_await _horizontalProgressBar->Replay(from, to, speed);
  // Stars that reach no new step move only the bar at the top. The unlock below follows in either
  // case.
  if (toStep > fromStep) co_await MoveBuckle(fromStep, toStep, speed);
  SetBusy(false);
}
Routine RivetPassInfoDialog::MoveBuckle(int from, int to, float speed) {
  constexpr float flight = 0.5f, perStep = 0.5f;
  const Vec3 start = _horizontalProgressBar->TargetPosition(), end = _lockLine->Object().Position();
  _progressTrail->SetPosition(start);
  _progressTrail->Get<ParticleSystem>()->Play();
  co_await Tween::Follow(*_progressTrail, BezierUtils::CalculateCubicBezierPath(start, end + Vec3(0, 6, 0), end, 40),
                         flight / speed)
      .SetEase(Ease::InSine);
  _progressTrail->Get<ParticleSystem>()->Stop();

  AudioService::Instance().PlayExternal(*_scrollSound, AudioTag::Progress_Scroll, true);
  const auto move = [this](float step) {
    PutBuckle(step);
    // The small addition keeps rounding from holding back a step: 4.9995 counts as 5. Only a
    // higher number is passed on, so a step is not animated again in each frame.
    if (const int reached = int(step + 0.001f); reached > _reachedSteps) SetReachedSteps(reached, true);
  };
  // Three steps at speed 1.1 take 0.5 * 3 / 1.1, about 1.36 seconds.
  const float seconds = perStep * float(to - from) / speed;
  _buckleMove = Tween::To(this, [this] { return _buckle; }, move, float(to), seconds).SetEase(Ease::InOutSine);
  co_await _buckleMove;
  // Makes sure that the final step is marked, whatever value the last frame of the movement had.
  SetReachedSteps(to, true);
  _scrollSound->Stop();
}
Routine RivetPassInfoDialog::UnlockPremiumRewards(int reached) {
  constexpr int inSight = 5;
  constexpr float seconds = 1.1f;
  for (int step = 0; step < int(_entries.size()); ++step)
    if (std::abs(step - reached) <= inSight) _entries[size_t(step)]->PlayUnlockAnimation();
  AudioService::Instance().Play(AudioTag::Reward_Lock_Unlock);
  co_await Seconds(seconds);
  SetBusy(false);
}

RivetPassRewardEntry& RivetPassInfoDialog::FirstEntry() const {
  return *_entries.front();
}
RivetPassProgressBar& RivetPassInfoDialog::ProgressBar() const {
  return *_horizontalProgressBar;
}
Routine RivetPassInfoDialog::ScrollBottomToTop() {
  constexpr float pause = 0.7f, perStep = 0.125f;
  // 30 normal steps take 0.125 * 29 = 3.625 seconds. The scrolling is only started below, so the
  // routine waits for the same time before its caller goes on.
  const float seconds = perStep * float(Pass().Data().NormalStepCount() - 1);
  _scrollableArea->ScrollContentToBottom();
  co_await Seconds(pause);
  _scrollableArea->ScrollContentToSide(seconds, true, {}, Ease::InOutQuad);
  co_await Seconds(seconds);
}
}  // namespace game
