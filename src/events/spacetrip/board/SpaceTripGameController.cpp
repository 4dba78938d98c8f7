#include "events/spacetrip/board/SpaceTripGameController.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/physics2d/Physics2D.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripMultiplierBar.h"
#include "events/spacetrip/board/Ball.h"
#include "events/spacetrip/board/BallCountContainer.h"
#include "events/spacetrip/board/BallMultiplierButton.h"
#include "events/spacetrip/board/FloatingScore.h"
#include "events/spacetrip/board/MultiplierArea.h"
#include "events/spacetrip/board/PlayAreaChecker.h"
#include "events/spacetrip/board/ScoreView.h"
#include "events/spacetrip/board/Slingshot.h"
#include "events/spacetrip/board/SlingshotLock.h"
#include "events/spacetrip/board/SpaceTripBoardEffectController.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "events/spacetrip/board/SpaceTripProgressContainer.h"
#include "events/spacetrip/board/SpaceTripRandomService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MenuInputService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/FadingAndFloatingText.h"

namespace game {
COMPONENT(SpaceTripGameController);

using namespace SpaceTripConfig;

void SpaceTripGameController::Initialize(SpaceTripSimulationDataManager& data) {
  _data = &data;
  _ballMultiplierIndex = std::clamp(data.GetLastBallMultiplierIndex(), 0, int(AvailableBallMultipliers.size()) - 1);
  _ball->Initialize(data.GetBallCount());
  _slingshot->Initialize({this, [this](float pull) { ShootBall(pull); }}, {this, [this] { ShowWarning(); }});
  _slingshot->AssignLockCheck(
      [this] { return MenuInputService::Instance().IsInputLocked() || _progressContainer->IsBusy(); });
  _ballMultiplierButton->AssignAction({this, [this] { ToggleBallMultiplier(); }});
  _ballCountContainer->Initialize({this, [this] { ShowBallInfo(); }}, data.GetBallCount());
  for (const auto& wall : _walls) wall->Initialize(SpaceTripConfig::Wall);
  for (const auto& blocker : _blockers) blocker->Initialize(SpaceTripConfig::Blocker);
  for (const auto& bumper : _bumpers) bumper->Initialize({this, [this] { OnBumperHit(); }});
  for (const auto& area : _multiplierAreas)
    area->Initialize({this, [this](int multiplier, Direction direction) { EndShoot(multiplier, direction); }});
  _playAreaChecker->Initialize({this, [this] { ResetBoard(); }});
  _progressContainer->Initialize(data, BallCounter(), {this, [this](int count) {
    _ballCountContainer->PlayBallCountAnimation(count);
    ShowBallMultiplier();
  }});
  _slingshotLock->SetEnabled(false, false);
  _boardEffectController->PlayInitialEffects();
  _scoreView->SetScore(0);
  UpdateBallMultiplier();
  SetBumpers(Bumper::State::Active);
}
// On a slow phone a ball keeps up with the clock, or PlayAreaChecker would give up some that are still on their way.
void SpaceTripGameController::SetFlying(bool isFlying) {
  _input = isFlying ? MenuInputService::Instance().HoldInput() : LockHold();
  Rules2D rules = Physics2D::Instance().Rules();
  rules.MostSteps = isFlying ? 5 : Rules2D().MostSteps;
  Physics2D::Instance().SetRules(rules);
}
void SpaceTripGameController::Destroyed() {
  _startShoot.Kill();
  _endShoot.Kill();
}

SpaceTripProgressContainer& SpaceTripGameController::Progress() const {
  return *_progressContainer;
}
SceneObject& SpaceTripGameController::SlingshotButton() const {
  return _slingshot->Object();
}
SceneObject& SpaceTripGameController::MultiplierButton() const {
  return _ballMultiplierButton->Object();
}
SceneObject& SpaceTripGameController::BallCounter() const {
  return _ballCountContainer->Object();
}
void SpaceTripGameController::SetBallBaseSortingOrder(int order) {
  _ball->SetBaseSortingOrder(order);
}

int SpaceTripGameController::CurrentBallMultiplier() const {
  return AvailableBallMultipliers[size_t(_ballMultiplierIndex)];
}
void SpaceTripGameController::UpdateBallMultiplier() {
  _warningCounter = 0;
  while (_ballMultiplierIndex > 0 && _data->GetBallCount() < CurrentBallMultiplier()) --_ballMultiplierIndex;
  _data->SetLastBallMultiplierIndex(_ballMultiplierIndex);
  ShowBallMultiplier();
}
void SpaceTripGameController::ToggleBallMultiplier() {
  _ballMultiplierIndex = (_ballMultiplierIndex + 1) % int(AvailableBallMultipliers.size());
  _data->SetLastBallMultiplierIndex(_ballMultiplierIndex);
  ShowBallMultiplier();
  SetBumpers(Bumper::State::Active);
}
void SpaceTripGameController::ShowBallMultiplier() {
  const int balls = _data->GetBallCount();
  const size_t next = size_t(_ballMultiplierIndex) + 1;
  const bool isHighest = next == AvailableBallMultipliers.size(), isAvailable = balls >= CurrentBallMultiplier();
  _slingshot->EnableWarnings(!isAvailable || !_data->IsPlayable());
  _ballMultiplierButton->SetState({.Multiplier = CurrentBallMultiplier(),
                                   .IsAvailable = isAvailable,
                                   .IsMax = isHighest || balls < AvailableBallMultipliers[next]});
  _boardEffectController->EnableButtonGlow(isHighest && isAvailable);
}
void SpaceTripGameController::SetBumpers(Bumper::State state) {
  for (const auto& bumper : _bumpers) bumper->SetState(CurrentBallMultiplier(), _bumperHitCount, state);
}

void SpaceTripGameController::Say(const std::string& term) {
  _floatingText->SetText(FastLocalize::Get(term));
  _floatingText->DoAnimation(true);
}
// The player pulls, but there is nothing to shoot. If he keeps trying, he gets help.
void SpaceTripGameController::ShowWarning() {
  constexpr int patience = 2;
  const int balls = _data->GetBallCount();
  if (!_data->IsPlayable()) return Say("event_finished");
  if (balls < 1) return Say(++_warningCounter > patience ? "play_levels_for_balls" : "no_balls_left");
  Say("not_enough_balls");
  if (++_warningCounter > patience) {
    UpdateBallMultiplier();
    SetBumpers(Bumper::State::Active);
  }
  AudioService::Instance().Play(AudioTag::SlingShot_Lock);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
}
void SpaceTripGameController::ShowBallInfo() {
  SpaceTripMultiplierBar::ShowTooltip(_ballCountContainer->Button(), Object());
}

void SpaceTripGameController::ShootBall(float pullAmount) {
  const int balls = _data->GetBallCount();
  if (_isPlaying) return;
  if (balls < CurrentBallMultiplier() || !_data->IsPlayable()) {  // the server has just corrected the balls
    _ballCountContainer->SetBallCount(balls);
    return ShowBallMultiplier();
  }
  _isPlaying = true;
  SetFlying(true);
  _data->SetBallCount(balls - CurrentBallMultiplier());
  _ballCountContainer->SetBallCount(_data->GetBallCount());
  auto& chance = SpaceTripRandomService::Instance();
  chance.SetupRandom();
  _slingshot->SetEnabled(false);
  _ballMultiplierButton->SetEnabled(false);
  for (const size_t first : {5, 6}) _bumpers.at(first)->IncreaseColliderForInitialHit();
  _playAreaChecker->StartCheck();
  _shootStartTime = Clock::Instance().GameTime();
  _lastShootForce = std::clamp((pullAmount + 2.2f + chance.Random(0, 0.2f)) * SlingshotForceMultiplier,
                               SlingshotMinForce, SlingshotMaxForce);
  _ball->Shoot(_lastShootForce);
  _boardEffectController->PlaySlingshotShootEffect();
  _startShoot.Kill();
  _startShoot =
      Sequence::Create(this).Interval(0.592f).Call({this, [this] { _slingshotLock->SetEnabled(true, true); }});
}

void SpaceTripGameController::OnBumperHit() {
  static constexpr AudioTag sounds[JackpotHitCount] = {
      AudioTag::Ball_Bumper_Hit_0, AudioTag::Ball_Bumper_Hit_1, AudioTag::Ball_Bumper_Hit_2,
      AudioTag::Ball_Bumper_Hit_3, AudioTag::Ball_Bumper_Hit_4, AudioTag::Ball_Bumper_Hit_5,
      AudioTag::Ball_Bumper_Hit_6, AudioTag::Ball_Bumper_Hit_7, AudioTag::Ball_Bumper_Hit_8,
      AudioTag::Ball_Bumper_Hit_9, AudioTag::Ball_Bumper_Hit_10};
  if (!_isPlaying || _bumperHitCount >= JackpotHitCount) return;
  AudioService::Instance().Play(sounds[_bumperHitCount++]);
  const bool isJackpot = _bumperHitCount == JackpotHitCount;
  AddScore(CurrentBallMultiplier() * (isJackpot ? 10 : 1));
  SetBumpers(isJackpot                                ? Bumper::State::Disabled
             : _bumperHitCount + 1 == JackpotHitCount ? Bumper::State::Jackpot
                                                      : Bumper::State::Active);
  if (isJackpot) _boardEffectController->PlayAllBumpersHitEffect();
}
void SpaceTripGameController::AddScore(int score) {
  _totalScore += score;
  _scoreView->SetScore(_totalScore);
  auto& floating = Instantiate<FloatingScore>("SpaceTrip/SpaceTripFloatingScore", &Object());
  floating.Object().SetPosition(_ball->Object().Position() + Vec3(0, 0.085f, 0));
  floating.PlayFloatingSequence(score, _bumperHitCount);
}

// The score counts before anything is shown of it, so that nobody loses it by leaving.
void SpaceTripGameController::EndShoot(int multiplier, Direction direction) {
  if (!_isPlaying || _endShoot.IsActive()) return;
  _playAreaChecker->StopCheck();
  _boardEffectController->PlayMultiplierEffect(multiplier, _bumperHitCount >= JackpotHitCount, direction);
  const int score = _totalScore * multiplier;
  _data->SetTotalProgressAndClaimSteps({.SelectedMultiplier = CurrentBallMultiplier(),
                                        .BumperHitCount = _bumperHitCount,
                                        .BucketMultiplier = multiplier,
                                        .Score = score,
                                        .DurationInSeconds = int64_t(Clock::Instance().GameTime() - _shootStartTime),
                                        .Force = _lastShootForce});
  _ball->SlowDown();

  const bool isMultiplied = multiplier > 1 && score > 0;
  _endShoot =
      Sequence::Create(this).Interval(isMultiplied ? 1.95f : 1.25f).OnComplete({this, [this] { ResetBoard(); }});
  if (score == 0) return;
  _scoreView->SetScore(0);
  const auto addProgress = [this, score] {
    _progressContainer->AddProgress(score);
    AudioService::Instance().Play(AudioTag::Score_Bar_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
  };
  _scoreView->PlayProgressAppearSequence(_totalScore, isMultiplied ? 1.65f : 1.15f,
                                         _progressContainer->GetCollectIconPosition(), {this, addProgress});
  for (const auto& area : _multiplierAreas)
    if (isMultiplied && area->Multiplier() == multiplier && area->Direction() == direction)
      area->PlayMultiplierCollectSequence(_scoreView->GetProgressTextPosition(), {this, [this, multiplier, score] {
        _scoreView->UpdateProgress(multiplier, score);
      }});
}

// Also called for a ball that PlayAreaChecker has given up: its shot brings nothing.
void SpaceTripGameController::ResetBoard() {
  _startShoot.Kill();
  _playAreaChecker->StopCheck();
  _isPlaying = false;
  _totalScore = _bumperHitCount = 0;
  _scoreView->SetScore(0);
  _ballCountContainer->SetBallCount(_data->GetBallCount());
  _ball->ResetState(_data->GetBallCount());
  _slingshotLock->SetEnabled(false, true);
  _slingshot->SetEnabled(true);
  _ballMultiplierButton->SetEnabled(true);
  UpdateBallMultiplier();
  SetBumpers(Bumper::State::Active);
  _boardEffectController->PlayInitialEffects();
  SetFlying(false);
}
}  // namespace game
