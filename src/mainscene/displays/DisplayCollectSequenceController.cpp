#include "mainscene/displays/DisplayCollectSequenceController.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "foundation/helpers/DisplayUtils.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
void DisplayCollectSequenceController::Dispose() {
  _parts.OnCutShort = {};
  _collectSequence.Kill();
  _hitSequence.Kill();
}
void DisplayCollectSequenceController::SetSpeedMultiplier(float speedMultiplier) {
  _speedMultiplier = speedMultiplier;
  for (const Sequence& sequence : {_collectSequence, _hitSequence}) sequence.SetTimeScale(speedMultiplier);
}

// At most four of the things are heard and felt when they arrive, spread evenly.
static bool IsHeard(int index, int count) {
  const int sounds = std::min(count, 4);
  for (int i = 0; i < sounds; ++i)
    if (count * i / 4 == index) return true;
  return false;
}

float DisplayCollectSequenceController::PlayCollectSequence(int objectCount) {
  _collectSequence.Kill();
  SceneObject& display = _parts.Display->Object();
  const float side = display.Position().x < 0 ? 1 : -1;  // they come out towards the middle of the screen
  _objects = &SceneObject::Create("Collected", &display);
  _objects->SetPosition(_parts.Icon->Position());

  _collectSequence = Sequence::Create(&*_parts.Display);
  const auto text = std::exchange(_text, {});
  const float wait = text ? text->MoveWait() : 0;
  if (text)
    _collectSequence.Insert(0,
                            text->Play(*_objects, DisplayUtils::GetCollectObjectPosition(objectCount, 0, side), side));
  for (int i = 0; i < objectCount; ++i) {
    SceneObject& object = _parts.Make(*_objects);
    object.SetLocalPosition(DisplayUtils::GetCollectObjectPosition(objectCount, i, side));
    const Ref<SceneObject> flying = &object;
    const auto arrive = [this, flying, isHeard = IsHeard(i, objectCount)] {
      if (flying) flying->DestroyNow();
      if (isHeard) {
        AudioService::Instance().Play(_parts.Sound);
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
      }
      _parts.OnArrival();
    };
    // The speed shortens the pauses between the things twice: here, and with the time scale of the whole sequence. They
    // are meant to fly that close together.
    _collectSequence.Insert(DisplayUtils::GetCollectDelay(objectCount) * float(i) / _speedMultiplier,
                            FlightOf(object, side, wait).Call({&*_parts.Display, arrive}));
  }
  const float seconds = _collectSequence.Duration() / _speedMultiplier;
  _collectSequence.SetTimeScale(_speedMultiplier).OnKill({&*_parts.Display, [this] { OnEnd(); }});
  return seconds;
}

// The object pops up, draws back, and flies into the middle of its parent.
Sequence DisplayCollectSequenceController::FlightOf(SceneObject& object, float side, float wait) {
  Sequence flight = Sequence::Create(&object);
  object.SetLocalScale({0.91f, 0.66f, 0.57f});
  flight.Append(Tween::ScaleTo(object, 1, 0.316f));
  for (auto* sprite : object.GetAllInTree<SpriteRenderer>(false)) {
    sprite->SetAlpha(0);
    flight.Join(Tween::FadeTo(*sprite, 1, 0.065f));
  }
  const float away = object.LocalPosition().x + 0.37f * side;
  return flight.Interval(wait)
      .Append(Tween::MoveLocalTo(object, Axis::X, away, 0.183f).SetEase(Ease::OutSine))
      .Join(Tween::TurnLocalTo(object, FromEuler({0, 0, 0.6f * side}), 0.183f).SetEase(Ease::OutSine))
      .Append(Tween::MoveLocalTo(object, Axis::X, 0, 0.25f).SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(object, {0.25f, -0.25f, 0}, 0.175f).SetRelative().SetEase(Ease::InSine))
      .Join(Tween::MoveLocalTo(object, Axis::Y, 0, 0.25f).SetEase(Ease::InOutSine))
      .Join(Tween::TurnLocalTo(object, FromEuler({0, 0, 13.88f * side}), 0.25f).SetEase(Ease::InQuad));
}

void DisplayCollectSequenceController::OnEnd() {
  const bool isCutShort = !_objects->Children().empty();
  _objects->DestroyNow();
  if (isCutShort) _parts.OnCutShort();
}

void DisplayCollectSequenceController::PlayHitSequence() {
  SceneObject& icon = *_parts.Icon;
  _hitSequence.Kill();
  _hitSequence = Sequence::Create(&icon)
                     .Append(Tween::ScaleTo(icon, -0.0625f, 0.0585f).SetRelative().SetEase(Ease::OutSine))
                     .Append(Tween::ScaleTo(icon, 1, 0.0825f).SetEase(Ease::InSine))
                     .SetTimeScale(_speedMultiplier);
}
}  // namespace game
