/*
 * Builds the tower at the progress the player saw last, then flies the pilot to the current one in
 * a coroutine. During the flight the pipe reports each new step it shows, and that turns a passed
 * crate into one that can be claimed. The service holds progress and claims; the dialog gathers
 * the claimed rewards in `_claimed` and hands them to the reward flow when it closes. The view is
 * refreshed every second and after a single claim, because the time may run out while the dialog
 * is open.
 */
#include "events/jetpackride/JetpackRideInfoDialog.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/jetpackride/JetpackRideEventService.h"
#include "events/jetpackride/JetpackRidePipe.h"
#include "events/jetpackride/JetpackRidePlatform.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/visuals/ParallaxController.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "player/DelayedRewardService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(JetpackRideInfoDialog);
using Platform = JetpackRidePlatform::ClaimState;

namespace {
JetpackRideEventService& Ride() {
  return JetpackRideEventService::Instance();
}
void AskForPatience() {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
}
}  // namespace

void JetpackRideInfoDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [this] {
    if (!_flight.IsRunning()) StepTutorialUtils::ShowEventTutorial(EventType::JetpackRide);
  }});
  _mainButton->AssignAction({this, [this] { ClaimAll(); }});
  // A copy, so the tower keeps the same checkpoints while it is open, even if the service moves on
  // to another event.
  _checkpoints = Ride().CurrentCheckpoints();

  // A player who has lost and is as high as before has fallen and flown up again, and sees both.
  const int seen = Ride().LastSeenProgress(), now = Ride().CurrentProgress();
  const bool hasLost = Ride().DidLoseSinceLastSeen();
  // With 5 seen and 5 now, a loss counts as movement unless 5 is a checkpoint, where a fall would
  // have cost nothing. A lower value without a loss is not animated: the tower then starts at
  // `now`.
  const bool hasMoved = now > seen || (hasLost && (now < seen || !JetpackRideUtils::IsOnCheckpoint(_checkpoints, now)));
  CreateTower(hasMoved ? seen : now);
  // The task belongs to the main scene's scope and not to this dialog, so Destroyed has to end it.
  _flight = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                                PlayProgress(hasMoved ? seen : now, hasLost, now));
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateView(); }});
  UpdateView();
}
void JetpackRideInfoDialog::Destroyed() {
  DialogBase::Destroyed();
  // The coroutine uses members of this dialog and must not run on after it.
  _flight.Destroy();
  // Close empties `_claimed` when it starts the reward flow, so this finds just the rewards that
  // were not handed over.
  if (auto* delayed = DelayedRewardService::Find())  // nobody will see the rewards arrive
    for (const auto& [type, amount] : _claimed) delayed->TakeOver(type, amount).Release();
}

// Starts the tower at `progress`, which may be lower than the real one. The order matters:
// platforms give the heights, the pipe needs the heights, the pilot's position needs the pipe, and
// the scroll point needs the pilot.
void JetpackRideInfoDialog::CreateTower(int progress) {
  // The ground comes first, so checkpoint i has its height at index i + 1.
  std::vector<float> heights{_ground->LocalPosition().y};
  for (size_t i = 0; i < _platforms.size(); ++i) {
    JetpackRidePlatform& platform = *_platforms[i];
    const int target = JetpackRideUtils::GetRequiredProgressForCheckpoint(_checkpoints, int(i));
    platform.Initialize(int(i), target, _checkpoints[i].Rewards, *_scrollableArea, {this, [this, i] { Claim(i); }});
    // Compared with the shown progress and not the current one. If the tower starts at 4 and the
    // pilot has reached 6, a crate at 5 begins as NotReached and wakes up when he flies past.
    platform.SetClaimState(progress < target                    ? Platform::NotReached
                           : Ride().IsCheckpointClaimed(int(i)) ? Platform::Claimed
                                                                : Platform::WaitingForClaim,
                           false);
    heights.push_back(platform.Object().LocalPosition().y);
  }
  _pipe->Initialize(_checkpoints, heights, {this, [this](int reached) { OnProgressBarUpdated(reached); }});
  // This already calls OnProgressBarUpdated. The platforms have their states by now, so a waiting
  // crate is not announced again with sound and particles.
  _pipe->SetProgress(progress);
  const auto [height, stands] = GetCharacterPosition(progress);
  _characterController->SetPosition(height, stands);
  _scrollContent->AddSpace(_scrollContent->Object().Get<RectFrame>()->Size().y);
  // The layers of the sky are placed for a view of the ground, and follow the scrolling from there.
  _parallaxController->OnTargetReposition(_scrollableArea->TopSlideAnchorPosition());
  _scrollableArea->ScrollContentToPositionImmediate(GetCharacterScrollPoint());
}

void JetpackRideInfoDialog::UpdateView() {
  Ride().Refresh();  // tells the home screen when the time has run out
  const int64_t seconds = Ride().RemainingTime();
  const bool isAtTop = Ride().HasCompletedAllCheckpoints();
  _timerText->SetText(seconds > 0 ? TimeUtils::ToShortTimeFormat(seconds) : FastLocalize::Get("finished"));
  _infoText->SetText(FastLocalize::Get(isAtTop       ? "jetpack_ride_completed"
                                       : seconds > 0 ? "jetpack_ride_info"
                                                     : "jetpack_ride_times_up"));
  _mainButtonText->SetText(FastLocalize::Get(Ride().GetRewardCountWaitingForClaim() > 0 ? "claim" : "continue"));
  // The main button appears when there is nothing left to fly for: at the top, or when the time is
  // up. It claims all, or just closes if no rewards wait.
  _mainButton->Object().SetActive(isAtTop || seconds < 1);
  _closeButton->Object().SetActive(!Ride().ShouldForceClaim());
}

void JetpackRideInfoDialog::Close(bool animate) {
  DialogBase::Close(animate);
  // The exchange leaves `_claimed` empty, so that Destroyed does not release the same rewards
  // again.
  if (!_claimed.empty())
    GenericRewardFlowController::Start("Dialogs/JetpackRide/JetpackRideRewardDialog",
                                       {.Rewards = std::exchange(_claimed, {}), .Claim = "JetpackRideRewardClaim"});
}
// Tied to the close button, so that the back button is no way around a forced claim.
bool JetpackRideInfoDialog::CloseByBackButton() {
  return _closeButton->Object().IsActive() && DialogBase::CloseByBackButton();
}

Routine JetpackRideInfoDialog::PlayProgress(int from, bool hasLost, int to) {
  constexpr float beforeFlight = 0.4f, afterFall = 2.3166666f, afterFlight = 0.8f;
  co_await Seconds(beforeFlight);
  // Stored before the flight starts, so a dialog closed halfway does not play it again next time.
  Ride().UpdateLastSeenProgress(to);
  const int passed = JetpackRideUtils::GetClosestPassedCheckpoint(_checkpoints, from);
  const int passedNow = JetpackRideUtils::GetClosestPassedCheckpoint(_checkpoints, to);
  const int checkpoint = JetpackRideUtils::GetRequiredProgressForCheckpoint(_checkpoints, passed);
  const float speed = JetpackRideUtils::GetProgressAnimationSpeed(passedNow - passed);
  // With checkpoints at 3 and 8, a loss, and a way from 6 to 4, he falls to 3 and rises to 4. If
  // he is at 9 by now, another checkpoint was passed and he simply flies up. From 3 there is
  // nothing to fall.
  const bool falls = hasLost && passedNow == passed && from != checkpoint;
  if (!falls && from == to) {
    TryShowNextStepTooltip();
    co_return co_await ShowNextCrate(0);
  }
  LockOnCharacter(true);
  if (falls) {
    co_await Seconds(MoveToProgress(checkpoint, speed));
    // The pause separates the fall from a new climb. If he stays on the checkpoint, both the pause
    // and the second flight are skipped.
    if (to != checkpoint) co_await Seconds(afterFall);
    from = checkpoint;
  }
  if (from != to) co_await Seconds(MoveToProgress(to, speed));
  co_await Seconds(afterFlight);
  // Must come before ShowNextCrate, because LateUpdate would otherwise pull the view back to the
  // pilot in each frame.
  LockOnCharacter(false);
  TryShowNextStepTooltip();
  co_await ShowNextCrate(0);
}
float JetpackRideInfoDialog::MoveToProgress(int progress, float speed) {
  const auto [height, stands] = GetCharacterPosition(progress);
  const auto flight = _characterController->PlayMoveAnimation(height, stands, speed);
  // The bar gets the pilot's own delay and duration, so both arrive together.
  _pipe->PlayProgressAnimation(progress, flight.Delay, flight.Duration);
  return flight.End();
}
std::pair<float, bool> JetpackRideInfoDialog::GetCharacterPosition(int progress) const {
  constexpr float belowMark = 0.48f;
  const bool stands = JetpackRideUtils::IsOnCheckpoint(_checkpoints, progress);
  // On a checkpoint he stands at the platform's height. Elsewhere he hangs below the mark: a mark
  // at 5 puts him at 4.52.
  return {_pipe->Height(progress) - (stands ? 0 : belowMark), stands};
}

// Keeps the pilot low in the window, so that the next crate is seen, and what it holds. A crate that waits below him,
// not further than `reach`, is kept in sight as well.
float JetpackRideInfoDialog::GetCharacterScrollPoint(float reach) const {
  constexpr float belowMiddle = 4.4f, aboveWaiting = 0.9f;
  const float pilot = _characterController->Object().LocalPosition().y;
  float low = pilot;
  // Later matches replace earlier ones, so with platforms listed from the ground up, the nearest
  // waiting crate below him decides. With the pilot at 10 and such a crate at 5, `low` is 5.9 and
  // the result -10.3 instead of -14.4.
  for (const auto& platform : _platforms) {
    const float height = platform->Object().LocalPosition().y;
    if (platform->State() == Platform::WaitingForClaim && height <= pilot && height > pilot - reach)
      low = std::min(pilot, height + aboveWaiting);
  }
  return -belowMiddle - low;
}
void JetpackRideInfoDialog::LockOnCharacter(bool follow) {
  _followsCharacter = follow;
  // Speed left from an earlier flight would make the smoothing start with a jerk.
  _scrollSpeed = 0;
  _scrollableArea->StopScroll();
  _scrollableArea->SetEnabled(!follow);
}
void JetpackRideInfoDialog::LateUpdate() {
  constexpr float rising = 0.35f, falling = 0.12f;  // faster when he falls, to keep him in the window
  // Content positions get larger as the view goes down, so a target above the position means that
  // he falls.
  const float position = _scrollContent->Object().LocalPosition().y, target = GetCharacterScrollPoint();
  if (_followsCharacter)
    _scrollableArea->ScrollContentToPositionImmediate(MathUtils::SmoothDamp(
        position, target, _scrollSpeed, target > position ? falling : rising, Clock::Instance().FrameTime()));
  // Runs without following too, so the sky also moves when the player scrolls by hand.
  _parallaxController->OnTargetReposition(_scrollContent->Object().LocalPosition().y);
}

void JetpackRideInfoDialog::OnProgressBarUpdated(int progress) {
  const int passed = JetpackRideUtils::GetClosestPassedCheckpoint(_checkpoints, progress);
  // Below the first checkpoint `passed` is -1 and there is no crate to wake.
  if (passed >= 0 && !Ride().IsCheckpointClaimed(passed))
    _platforms[size_t(passed)]->SetClaimState(Platform::WaitingForClaim, true);
}
void JetpackRideInfoDialog::TryShowNextStepTooltip() {
  // Before the first checkpoint this is -1 + 1 = 0, the lowest platform. Past the last one it
  // equals the size, and no tooltip is shown.
  const size_t next = size_t(Ride().GetClosestPassedCheckpoint() + 1);
  if (next < _platforms.size() && !_mainButton->Object().IsActive()) _platforms[next]->ShowRewardInfo(true);
}
// Scrolls down to a crate that waits to be opened, because nobody would look for it far below.
Routine JetpackRideInfoDialog::ShowNextCrate(float delay) {
  constexpr float seconds = 0.7f;
  co_await Seconds(delay);
  // The unlimited reach takes in waiting crates however far below. If there is none, the view
  // settles on the pilot.
  _scrollableArea->ScrollContentToPosition(seconds, GetCharacterScrollPoint(std::numeric_limits<float>::max()));
}

void JetpackRideInfoDialog::Claim(size_t index) {
  JetpackRidePlatform& platform = *_platforms[index];
  if (platform.State() != Platform::WaitingForClaim) return;  // a second tap
  const std::vector<RewardData> claimed = Ride().ClaimCheckpoint(int(index));
  // The service decides, not the returned list. If the claim was not accepted, the crate stays as
  // it is and can be tapped again.
  if (!Ride().IsCheckpointClaimed(int(index))) return AskForPatience();
  platform.SetClaimState(Platform::Claimed, true);
  platform.Start(platform.PlayClaimAnimation(claimed));
  _characterController->TryPlayCelebration();
  std::ranges::copy(claimed, std::back_inserter(_claimed));
  UpdateView();
  constexpr float untilRewardsAreSeen = 2;
  // A running flight ends with ShowNextCrate itself, so a second task is not needed.
  if (!_flight.IsRunning())
    _flight = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, ShowNextCrate(untilRewardsAreSeen));
}
void JetpackRideInfoDialog::ClaimAll() {
  // Has to happen before Close, which passes `_claimed` on.
  std::ranges::copy(Ride().ClaimAllRewards(), std::back_inserter(_claimed));
  Close();
  if (Ride().GetRewardCountWaitingForClaim() > 0) AskForPatience();
}
}  // namespace game
