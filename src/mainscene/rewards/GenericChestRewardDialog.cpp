#include "mainscene/rewards/GenericChestRewardDialog.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/helpers/Frames.h"
#include "mainscene/rewards/RewardChest.h"
#include "mainscene/rewards/RewardRows.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(GenericChestRewardDialog);

namespace {
// How the rewards hang above the chest, by their number.
struct Arrangement {
  RewardRows Rows;
  float Middle, Scale, Width, Height;
};
const Arrangement Arrangements[] = {
    {{1}, 1.6f, 2.356f, 1.6f, 1.6f},     {{2}, 2.6f, 2.05f, 1.6f, 1.6f},     {{3}, 1.8f, 1.94f, 1.2f, 1.6f},
    {{4}, 1.6f, 1.83f, 1.25f, 1.6f},     {{3, 2}, 1.7f, 1.5f, 1.4f, 1.4f},   {{3, 3}, 1.8f, 1.5f, 1.4f, 1.6f},
    {{4, 3}, 1.6f, 1.5f, 1.3f, 1.6f},    {{4, 4}, 1.6f, 1.4f, 1.4f, 1.6f},   {{3, 3, 3}, 1.7f, 1.2f, 1.6f, 1.5f},
    {{4, 3, 3}, 1.7f, 1.2f, 1.6f, 1.5f}, {{4, 4, 3}, 1.7f, 1.2f, 1.6f, 1.5f}};
constexpr float ArcHeights[] = {0, 0.7f, 0.8f};  // by the distance from the nearer end of a row
constexpr float BetweenTwo = 0.1f, FlightSeconds = Frames(25);
}  // namespace

void GenericChestRewardDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  for (const auto& reward : _rewards) reward->Object().SetActive(false);
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  AppearTitle(_showAnimation, 0.1f);
  _chest->Open({this, [this] { ThrowRewards(); }});
}

void GenericChestRewardDialog::ThrowRewards() {
  const auto& [rows, middle, scale, width, height] =
      Arrangements[std::clamp<size_t>(_rewards.size(), 1, std::size(Arrangements)) - 1];
  _showAnimation.Complete();
  _showAnimation = Sequence::Create(this);
  for (size_t i = 0; i < _rewards.size(); ++i) {
    const RewardPlace place = PlaceInRows(rows, i);
    const int fromEnd = std::clamp(std::min(place.Column, place.InRow - 1 - place.Column), 0, 2);
    const Vec3 to{width * scale * place.X, middle + scale * (height * place.Y + ArcHeights[fromEnd]), 0};
    if (_rewards[i]) _showAnimation.Insert(BetweenTwo * float(i), Throw(*_rewards[i], Object().Position() + to, scale));
  }
  const float arrival = BetweenTwo * float(std::max<size_t>(_rewards.size(), 1) - 1) + FlightSeconds;
  AppearContinueText(_showAnimation, arrival);
  _showAnimation.CallAt(arrival, {this, [this] { OnShowAnimationCompleted(); }});  // a tap need not wait for the text
}
Sequence GenericChestRewardDialog::Throw(RewardDisplay& reward, Vec3 to, float scale) const {
  SceneObject& object = reward.Object();
  const Vec3 from = _chest->Object().Position();
  object.SetPosition(from);
  object.SetLocalScale(0.35f);
  const auto leave = [&reward] {
    reward.Object().SetActive(true);
    reward.PlayTrailParticle(true);
    reward.ShowRays(true);
  };
  return Sequence::Create(&reward)
      .Call({&reward, leave})
      .Append(Tween::Follow(object, BezierUtils::CalculateCubicBezierPath(from, {from.x, to.y, from.z}, to, 10),
                            FlightSeconds)
                  .SetEase(Ease::OutSine))
      .Join(Tween::ScaleTo(object, scale, FlightSeconds).SetEase(Ease::OutSine))
      .Call([] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium); });
}

Sequence GenericChestRewardDialog::CreateDisappearSequence() {
  return RewardDialogBase::CreateDisappearSequence().Insert(
      0, Tween::ScaleTo(_chest->Object(), 0, DisappearSeconds).SetEase(Ease::InCubic));
}
}  // namespace game
