#include "events/spacetrip/board/BallCountContainer.h"

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(BallCountContainer);

void BallCountContainer::Initialize(Callback<> onTap, int ballCount) {
  _claimed = SpaceTripEventService::Instance().OnBallStepRewardClaimed.Subscribe(
      {this, [this](int count) { AddDelayedBallCount(count); }});
  _actionButton->AssignAction(std::move(onTap));
  SetBallCount(ballCount);
}
ActionButton& BallCountContainer::Button() const {
  return *_actionButton;
}
void BallCountContainer::UpdateBallCountView() {
  _ballCountText->SetText(LocalizationUtils::ToGroupedString(std::max(0, _ballCount - _delayedBallCount)));
}
void BallCountContainer::SetBallCount(int count) {
  _ballCountAnimation.Kill();
  _ballCount = count;
  UpdateBallCountView();
}
void BallCountContainer::AddDelayedBallCount(int count) {
  _delayedBallCount += count;
}
void BallCountContainer::PlayBallCountAnimation(int count) {
  _ballCountAnimation.Kill();
  const int left = std::max(0, _delayedBallCount - count);
  const auto set = [this](int delayed) {
    _delayedBallCount = delayed;
    UpdateBallCountView();
  };
  _ballCountAnimation =
      Tween::To(this, [this] { return _delayedBallCount; }, set, left, 0.5f).OnKill({this, [set, left] { set(left); }});
  _ballHitParticle->Play();
}
}  // namespace game
