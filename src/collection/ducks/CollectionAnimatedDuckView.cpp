/*
 * Animates one duck from its appearance in a card's place to its dive into the panel. Initialize
 * must come first, since it hides the duck at scale 0 and takes the share of the reward;
 * PlayAppearAnimation then lets it grow, and PlayCollectAnimation sends it off. The duck destroys
 * itself on arrival.
 */
#include "collection/ducks/CollectionAnimatedDuckView.h"

#include <AudioTags.h>
#include <fmt/format.h>

#include "collection/ducks/CollectionDuckPanel.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(CollectionAnimatedDuckView);

void CollectionAnimatedDuckView::Initialize(int duckAmount, DelayedRewardHold share) {
  _share = std::move(share);
  _duckAmountText->Get<TextRenderer>()->SetText(fmt::format("+{}", duckAmount));
  Object().SetLocalScale(0);
}
void CollectionAnimatedDuckView::PlayAppearAnimation(float delay) {
  constexpr float waddle = 0.14f;
  const Callback<> puff{this, [this] { _appearParticle->Play(); }};
  _sequence = Sequence::Create(this).Interval(delay).Call(puff).Append(
      Tween::ScaleTo(Object(), 1, 0.5f).SetEase(Ease::OutBack, 2.5f));
  // The duck waddles from one foot to the other, until it dives.
  _duck->SetLocalRotation(FromEuler({0, 0, 5}));
  // Loops without end, but changes only the rotation, so it can run beside the scaling and moving.
  Tween::TurnLocalTo(*_duck, FromEuler({0, 0, -5}), waddle).SetEase(Ease::InOutSine).SetLoops(-1, Loop::ThereAndBack);
}

void CollectionAnimatedDuckView::PlayCollectAnimation(CollectionDuckPanel& panel) {
  constexpr float jump = 0.16f, down = 1 / 3.f, up = 0.45f, depth = 1.2f;
  const Vec3 to = panel.DuckPosition();
  SceneObject& duck = Object();
  // The panel is held by a Ref and checked on arrival, because it may be gone by then; the share
  // is released either way.
  const auto arrive = [this, panel = Ref(&panel)] {
    _share.Release();
    if (panel) panel->PlayHitAnimation();
    AudioService::Instance().Play(AudioTag::Pack_Open_Duck_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    Object().Destroy();
  };
  // Ends the appearance if it still runs, since both sequences change the duck's scale.
  _sequence.Kill();
  // The text shrinks until 0.16 s, the duck dips by 1.2 until about 0.49 s, then rises or falls to
  // the panel's height until about 0.94 s. The sideways move spans both parts, which bends the
  // path into a curve.
  _sequence = Sequence::Create(this)
                  .Append(Tween::ScaleTo(*_duckAmountText, 0, jump).SetEase(Ease::InBack))
                  .Insert(jump, Tween::MoveTo(duck, Axis::X, to.x, down + up).SetEase(Ease::InSine))
                  .Insert(jump, Tween::MoveTo(duck, Axis::Y, duck.Position().y - depth, down).SetEase(Ease::OutSine))
                  .Insert(jump + down, Tween::MoveTo(duck, Axis::Y, to.y, up).SetEase(Ease::InSine))
                  .Insert(jump + down, Tween::ScaleTo(duck, 0.5f, up).SetEase(Ease::InSine))
                  .Call({this, arrive});
}
}  // namespace game
