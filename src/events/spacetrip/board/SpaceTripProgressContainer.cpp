#include "events/spacetrip/board/SpaceTripProgressContainer.h"

#include <AudioTags.h>

#include <algorithm>
#include <cmath>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/FillbarExtensions.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/TickingFill.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SpaceTripProgressContainer);

void SpaceTripProgressContainer::Initialize(SpaceTripSimulationDataManager& data, SceneObject& ballCounter,
                                            Callback<int> onBallHit) {
  _data = &data;
  _ballCounter = &ballCounter;
  _onBallHit = std::move(onBallHit);
  _currentStage = data.GetLastClaimedStep();
  _currentProgress = data.IsAllStepsCompleted() ? CurrentTarget() : data.GetCurrentRelativeProgress();
  _rewardDisplayButton->AssignAction({this, [this] {
    if (!_isBusy) _data->ShowMarathonView(std::exchange(_isTutorialSession, false));
  }});
  SetProgress(float(_currentProgress), CurrentTarget());
  SetTargetVisuals();
  SetStageView();
}
void SpaceTripProgressContainer::Dispose() {
  _filling.Stop();
  _fill.Kill();
  _glow.Kill();
  _balls.Kill();
}

bool SpaceTripProgressContainer::IsOnLastStage() const {
  return _currentStage >= _data->GetTotalStepCount();
}
int SpaceTripProgressContainer::CurrentTarget() const {
  return std::max(_data->GetCurrentTargetProgress(_currentStage), 1);
}
void SpaceTripProgressContainer::SetProgress(float progress, int target) {
  constexpr float maxWidth = 5.28f, minWidth = 0.4f;
  _fillSprite->SetSize({std::clamp(progress / float(target) * maxWidth, minWidth, maxWidth), _fillSprite->Size().y});
  _progressInfoText->SetText(IsOnLastStage()
                                 ? FastLocalize::Get("completed")
                                 : fmt::format("{}/{}", LocalizationUtils::ToGroupedString(int(std::ceil(progress))),
                                               LocalizationUtils::ToGroupedString(target)));
}
void SpaceTripProgressContainer::SetStageView() {
  const int steps = _data->GetTotalStepCount();
  _stageText->SetText(
      FastLocalize::Get("stage_number", fmt::format("{}/{}", std::min(_currentStage + 1, steps), steps)));
}
// The coins of the last step are a whole heap.
void SpaceTripProgressContainer::SetTargetVisuals() {
  const int last = _data->GetTotalStepCount() - 1, step = std::min(_currentStage, last);
  const RewardData reward = _data->GetStepReward(step);
  const bool isGrand = step == last && reward.RewardType == InventoryType::Coin;
  _stickerRewardDisplay->SetRewardData(isGrand ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
}

void SpaceTripProgressContainer::AddProgress(int points) {
  _waiting += points;
  _isBusy |= _waiting >= CurrentTarget() - _currentProgress && !IsOnLastStage();
  if (!_filling.IsRunning()) _filling = Start(Fill());
}
Routine SpaceTripProgressContainer::Fill() {
  _glow.Kill();
  _glow = FillbarExtensions::Glow(*_fillSprite);
  while (_waiting > 0 && !IsOnLastStage()) {
    const int target = CurrentTarget(), gain = std::min(_waiting, target - _currentProgress);
    const bool completes = _currentProgress + gain >= target;
    co_await FillTo(_currentProgress + gain, target, completes);
    _waiting -= gain;
    _currentProgress += gain;
    if (completes) FinishStep();
  }
  _waiting = 0;
  _glow.Kill();
  _glow = FillbarExtensions::Fade(*_fillSprite);
  if (_balls.IsActive()) co_await _balls;
  _isBusy = false;
}
Tween SpaceTripProgressContainer::FillTo(int progress, int target, bool completes) {
  // Ticks are farther apart where the bar fills up.
  TickingFill fill{.From = float(_currentProgress), .To = float(progress), .Seconds = 0.75f};
  if (completes) fill.TickEach = 0.15f;
  return _fill = FillWithTicks(*this, fill, [this, target](float value) { SetProgress(value, target); });
}

void SpaceTripProgressContainer::FinishStep() {
  GiveReward(_data->GetStepReward(_currentStage));
  ++_currentStage;
  _currentProgress = 0;
  SetStageView();
  AudioService::Instance().Play(AudioTag::Multiplier_Score_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  SetProgress(IsOnLastStage() ? float(CurrentTarget()) : 0, CurrentTarget());
  if (!IsOnLastStage()) _stickerRewardDisplay->PlayTargetChangeAnimation({this, [this] { SetTargetVisuals(); }}, 0.2f);
  _data->OnStepFinishedVisually(_currentStage);
}
// Balls fly to their counter at once; everything else waits until the player leaves the board.
void SpaceTripProgressContainer::GiveReward(const RewardData& reward) {
  _targetHitParticle->Play();
  if (reward.RewardType != InventoryType::SpaceTripBall)
    return _stickerRewardDisplay->PlayFloatRewardAnimation(_fillSprite->Order() + 500, 0.9f);
  const Vec3 here = Object().Position();
  _balls = _stickerRewardDisplay->PlayJumpAndMoveAnimation(_ballCounter->Position(), here - Vec3(0, here.y, 0));
  _balls.OnKill({this, [this, amount = reward.Amount] {
    AudioService::Instance().Play(AudioTag::Ball_Reward_Holder_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    _onBallHit(amount);
  }});
}

void SpaceTripProgressContainer::ShowGrandPrizeTooltip() {
  const RewardData prize = _data->GetStepReward(_data->GetTotalStepCount() - 1);
  auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _rewardDisplayButton.Get(),
                                                          .Parent = &Object(),
                                                          .TargetPoint = Object().Position(),
                                                          .DefaultDirection = Direction::Down,
                                                          .ArrowPointOffset = {0, 0.6f},
                                                          .Background = TooltipBackgroundType::Yellow},
                                                         {&prize, 1}, FastLocalize::Get("grand_prize"));
  tooltip.SetSorting(SortingLayer::Dialog, 600);
  tooltip.SetAppearDuration(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration);
  tooltip.Show(true);
}
}  // namespace game
