#include "mainscene/rewards/ConversionDialogBase.h"

#include <AudioTags.h>

#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
void ConversionDialogBase::Initialize(const RewardData& initialReward, const RewardData& convertedReward,
                                      Callback<> onComplete) {
  _convertedReward = convertedReward;
  _onComplete = std::move(onComplete);
  _touchButton->AssignAction({this, [this] { Close(); }});
  if (_titleController) _titleController->Initialize();
  _rewardDisplay->SetRewardData(initialReward);
  InitializeTexts();
  AudioService::Instance().Play(AudioTag::Mine_Dash_Reward_Claim);
}

// Shows one thing after another, so that the player notices all of them. Nothing can be tapped before the new reward is
// there.
void ConversionDialogBase::PlayShowAnimation() {
  constexpr float fade = 0.35f, turn = 0.5f;
  SetInteractionsActive(false);
  for (const auto& text : {_finishedText, _infoText, _continueText}) text->SetAlpha(0);
  const RewardData initial = _rewardDisplay->Reward();
  SceneObject& reward = _rewardDisplay->Object();
  reward.SetLocalScale(0);
  const auto appearTitle = [this] {
    if (_titleController) _titleController->PlayAppearAnimation();
  };
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this)
                       .CallAt(0.1f, {this, appearTitle})
                       .Insert(0.475f, Tween::FadeTo(*_finishedText, 1, fade))
                       .Insert(0.785f, Tween::ScaleTo(reward, 1, 0.45f).SetEase(Ease::OutBack))
                       .Insert(0.855f, Tween::FadeTo(*_infoText, 1, fade))
                       .Insert(2, Tween::ScaleTo(reward, 0, turn).SetEase(Ease::InBack))
                       .Insert(2, Count(initial.RewardType, initial.Amount, 0))
                       .Insert(2.5f, Tween::ScaleTo(reward, 1, turn).SetEase(Ease::OutBack))
                       .Insert(2.5f, Count(_convertedReward.RewardType, 1, _convertedReward.Amount))
                       .Insert(2.5f, Tween::FadeTo(*_continueText, 1, fade))
                       .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}

Tween ConversionDialogBase::Count(InventoryType type, int from, int to) {
  return Tween::To(this, [from] { return float(from); },
                   [this, type](float amount) { ShowAmount({type, int(amount)}); }, float(to), 0.5f)
      .SetEase(Ease::Linear);
}
void ConversionDialogBase::ShowAmount(const RewardData& reward) {
  constexpr double tickTime = 0.05;
  const RewardData before = _rewardDisplay->Reward();
  if (reward == before) return;
  _rewardDisplay->SetRewardData(reward);
  const double now = Clock::Instance().GameTime();
  if (reward.RewardType != before.RewardType || reward.Amount > before.Amount || now < _lastTick + tickTime) return;
  _lastTick = now;
  AudioService::Instance().Play(AudioTag::Ball_Conversion);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
}

void ConversionDialogBase::OnCloseAnimationCompleted() {
  DialogBase::OnCloseAnimationCompleted();
  _onComplete();
  _rewardDisplay->SetRewardData(_convertedReward);  // the player may not have waited for the end of the count
  _rewardDisplay->Object().SetLocalScale(1);
  auto& flight = RewardCollectAnimationController::Create();
  flight.Add(*_rewardDisplay);  // otherwise it would go with the dialog
  flight.PlayCollectAnimation();
}
}  // namespace game
