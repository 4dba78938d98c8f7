#include "shop/pass/RivetPassProgressBar.h"

#include <AudioTags.h>

#include <cmath>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/pass/RivetPassEventService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RivetPassProgressBar);

static const RivetPassData& Data() {
  return RivetPassEventService::Instance().Data();
}
ActionButton& RivetPassProgressBar::RewardDisplayButton() const {
  return *_rewardDisplayButton;
}
Vec3 RivetPassProgressBar::TargetPosition() const {
  return _targetSprite->Object().Position();
}

void RivetPassProgressBar::Show(int progress) {
  const auto place = Data().PlaceOf(progress);
  ShowStep(place.Step, float(place.Stars));
}
void RivetPassProgressBar::ShowStep(int step, float stars) {
  const int steps = Data().StepCount(), target = Data().Target(step);
  const bool isOver = step >= steps, isExtra = step >= Data().NormalStepCount();
  const float share = isOver || target < 1 ? 1 : std::min(stars / float(target), 1.f);
  constexpr float round = 0.44f;  // both ends of the bar together, which must not be squeezed
  _fillSprite->Object().SetActive(share > 0);
  _fillSprite->SetSize({std::max(share * _maxWidth, round), _fillSprite->Size().y});
  _progressInfoText->SetText(isOver ? FastLocalize::Get("completed")
                                    : fmt::format("{}/{}", int(std::ceil(stars)), target));
  _targetSprite->SetSprite(isExtra ? _chest : _rivet);
  _targetText->SetText(isExtra ? "" : std::to_string(step));
}

Routine RivetPassProgressBar::Replay(int from, int to, float speed) {
  constexpr float seconds = 0.6f, soundEach = 0.2f;
  const auto end = Data().PlaceOf(to);
  auto place = Data().PlaceOf(from);
  for (;; place = {place.Step + 1, 0}) {
    const bool isLast = place.Step == end.Step;
    const float goal = float(isLast ? end.Stars : Data().Target(place.Step));
    _stars = _heardAt = float(place.Stars);
    const auto show = [this, step = place.Step, goal](float stars) {
      _stars = stars;
      ShowStep(step, stars);
      if (stars - _heardAt < soundEach * goal) return;
      _heardAt = stars;
      AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Progress_Bar_Fill);
    };
    if (goal > _stars) co_await (_fill = Tween::To(this, [this] { return _stars; }, show, goal, seconds / speed));
    if (isLast) break;
    PlayStageCompleteEffects();
  }
  ShowStep(end.Step, float(end.Stars));
}
void RivetPassProgressBar::PlayStageCompleteEffects() {
  AudioService::Instance().Play(AudioTag::Multiplier_Score_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  _particle->Play();
  constexpr float larger = 1.25f, seconds = 0.12f;
  SceneObject& target = _targetSprite->Object();
  _hit.Complete();
  _hit = Sequence::Create(this).Append(
      Tween::ScaleTo(target, target.LocalScale() * larger, seconds).SetLoops(2, Loop::ThereAndBack));
}
}  // namespace game
