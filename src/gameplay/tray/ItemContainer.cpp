/*
 * Moves and lights one tray cell. Swing animates the cell through _moveSequence, while flashes and
 * the warning share _shine through _shineSequence, so a new effect replaces the one before it. The
 * warning ranks above the flashes: while it is on, a hit moves the cell without a flash and an
 * undo does nothing. Initialize must come first, with the cell at rest, as it stores the place
 * that Swing and Reset return to.
 */
#include "gameplay/tray/ItemContainer.h"

#include <AudioTags.h>

#include <algorithm>
#include <limits>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "gameplay/items/ItemLayers.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(ItemContainer);

namespace {
constexpr Vec3 CheckScale{0.75f, 0.485f, 55};
constexpr Colour UndoColour{0.45490196f, 0, 0.5764706f, 1}, WarningColour{1, 0, 0.047058824f, 1};
}  // namespace

void ItemContainer::Initialize(int index) {
  _index = index;
  _containerStartPos = _animator->LocalPosition();
  ClearShine();
}

void ItemContainer::UpdateShadow(bool smoothUpdate) {
  const Vec3 centre = Object().Position();
  const size_t found = Physics::Instance().OverlapBox(centre, CheckScale, CameraService::Instance().GetCameraRotation(),
                                                      AwayItemMask, _colliders);
  float target = 0.01f;
  if (found > 0) {
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i < found; ++i)
      nearest = std::min(nearest, glm::distance(centre, _colliders[i]->Object().Position()));
    // Darkest up to 0.67 away and gone from about 1.88: at a distance of 1.27 light is about 0.5,
    // and its square times 0.35 gives an alpha of about 0.09.
    const float light = 1 - Clamp01((nearest - 0.67f) * 0.83f);
    target = light * light * 0.35f;
  }
  const float alpha = _shadow->Alpha();
  // A gap above 0.125 closes by an eighth with each call; a smaller one is jumped, so the shadow
  // arrives instead of creeping closer for ever.
  const bool isFar = std::abs(target - alpha) > 0.125f;
  _shadow->SetColour({0, 0, 0, smoothUpdate && isFar ? alpha + (target - alpha) * 0.125f : target});
}

Sequence& ItemContainer::Swing(float strength, Ease firstEase, std::initializer_list<Step> steps) {
  _moveSequence.Kill();
  _moveSequence = Sequence::Create(this);
  Ease ease = firstEase;
  for (const Step& step : steps) {
    // Measured from the resting place, not from where a killed swing left the animator, so offsets
    // don't pile up. A step with no height or depth leads home, and both callers end with one.
    const Vec3 place = _containerStartPos + Vec3(0, step.Height, step.Depth) * strength;
    _moveSequence.Append(Tween::MoveLocalTo(*_animator, place, step.Seconds).SetEase(ease));
    ease = Ease::InOutSine;
  }
  return _moveSequence;
}

void ItemContainer::PlayHitSequence(float hitStrength, float flashStrength) {
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Container_Hit);
  Swing(hitStrength, Ease::InOutSine,
        {{.Height = -0.243f, .Depth = -0.06f, .Seconds = 0.05f},
         {.Height = 0.089f, .Depth = 0.04f, .Seconds = Frames(5)},
         {.Height = -0.069f, .Depth = -0.03f, .Seconds = Frames(7)},
         {.Seconds = Frames(8)}});
  if (_playWarningLoop) return;
  _shineSequence.Kill();
  _shine->SetColour({1, 1, 1, flashStrength * 0.42f});
  _shineSequence = Sequence::Create(this)
                       .Append(Tween::FadeTo(*_shine, 0, Frames(20)).SetEase(Ease::OutSine))
                       .OnComplete({this, [this] { ClearShine(); }});
}

Sequence ItemContainer::PlayJumpSequence(float hitMultiplier) {
  return Swing(hitMultiplier, Ease::OutSine,
               {{.Height = -0.35f, .Seconds = 0.05f},
                {.Height = 0.177f, .Seconds = Frames(4)},
                {.Height = -0.097f, .Seconds = Frames(4)},
                {.Seconds = Frames(7)}});
}

void ItemContainer::PlayUndoBoosterSequence(float delay, float hitMultiplier) {
  if (_playWarningLoop) return;
  _shineSequence.Kill();
  _shine->SetColour(UndoColour.WithAlpha(0));
  // The jump is created while this sequence is being built, so it ends a running swing at once,
  // before the delay has passed.
  _shineSequence = Sequence::Create(this)
                       .Interval(delay)
                       .Append(Tween::FadeTo(*_shine, 1, Frames(8)).SetEase(Ease::OutSine))
                       .Append(Tween::FadeTo(*_shine, 0, Frames(8)).SetEase(Ease::InSine))
                       .Insert(delay, PlayJumpSequence(hitMultiplier))
                       .OnComplete({this, [this] { ClearShine(); }});
}

void ItemContainer::StartWarningLoopSequence() {
  // Asked again, a blinking cell goes on without starting over from transparent.
  if (std::exchange(_playWarningLoop, true)) return;
  PlayWarningLoop();
}
void ItemContainer::PlayWarningLoop() {
  _shineSequence.Kill();
  _shine->SetColour(WarningColour.WithAlpha(0));
  _shineSequence = Sequence::Create(this)
                       .Append(Tween::FadeTo(*_shine, 1, 0.5f).SetEase(Ease::InOutSine))
                       .Append(Tween::FadeTo(*_shine, 0, 0.5f).SetEase(Ease::InOutSine))
                       .SetLoops(-1);
}
void ItemContainer::StopWarningLoopSequence() {
  // Without a warning there is nothing to fade, and a hit or undo flash in the same sequence must
  // play on.
  if (!std::exchange(_playWarningLoop, false)) return;
  _shineSequence.Kill();
  const auto clear = [this] { ClearShine(); };
  _shineSequence =
      Sequence::Create(this).Append(Tween::FadeTo(*_shine, 0, 0.25f).SetEase(Ease::OutSine)).OnComplete({this, clear});
}

void ItemContainer::Reset() {
  _moveSequence.Kill();
  // Killing the swing leaves the animator where it was, so it is put back by hand.
  _animator->SetLocalPosition(_containerStartPos);
  StopWarningLoopSequence();
}
void ItemContainer::Destroyed() {
  _moveSequence.Kill();
  _shineSequence.Kill();
}
}  // namespace game
