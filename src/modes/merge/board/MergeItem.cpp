/*
 * Shows one item and plays its motions as tweens on separate scene objects, so that a glide, a
 * pop, a lean and a hover can run side by side. A motion is kept in one of five slots, and what it
 * must leave behind is mostly set in its OnKill, so that an interrupted item still ends up whole.
 * Lift, MoveTo, Fly and MergeInto begin with StopMoving, which ends what they would fight with.
 * After MergeInto or Vanish the item gives itself back to its pool, so the caller must let go of
 * it.
 */
#include "modes/merge/board/MergeItem.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "modes/merge/MergeLook.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MergeItem);

namespace {
// BornScale is both where MergeInto ends and where PlayBorn begins, so the result grows from the
// size to which the merged items shrank.
constexpr float LiftScale = 1.08f, HoverScale = 1.2f, BornScale = 0.14f;

// The bow of a flight: how far it swings out to the side and upwards, and how long it takes at least and at most.
struct Bow {
  float Side, Up, Shortest, Longest;
  int Segments;
};
// Indexed by MergeFlight::Kind, so the order here must be that of the enum: the button first, then
// the item.
constexpr Bow Bows[] = {{0.67f, 1.08f, 0.2f, 0.4f, 10}, {-0.58f, 0.73f, 0.3f, 0.6f, 20}};
constexpr float FarAway = 10;  // from there on a flight takes no longer

Sequence Jump(SceneObject& object, std::initializer_list<std::tuple<float, float, Ease>> steps) {
  Sequence jump = Sequence::Create(&object);
  for (const auto& [scale, seconds, ease] : steps) jump.Append(Tween::ScaleTo(object, scale, seconds).SetEase(ease));
  return jump.OnKill({&object, [&object] { object.SetLocalScale(1); }});
}
}  // namespace

// A pooled item comes back as its last use left it: Vanish ends with _scaled at 0 and MergeInto
// with 0.14, which would carry over without this reset.
void MergeItem::OnSpawn() {
  PoolableObject::OnSpawn();
  _scaled->SetActive(true);
  for (SceneObject* part : {_scaled.Get(), _leaning.Get()}) {
    part->SetLocalScale(1);
    part->SetLocalPosition(Vec3(0));
    part->SetLocalEuler(Vec3(0));
  }
  _boxShine->SetAlpha(0);
}
void MergeItem::OnRecycle() {
  _isFlying = false;
  // A tween left running would go on moving the item in its next use, and its callbacks hold
  // `this`.
  for (const Tween* tween : {&_move, &_scale, &_lean, &_shine, &_hover}) tween->Kill();
  PoolableObject::OnRecycle();
}

float MergeItem::PictureScale(const Sprite& picture) {
  constexpr float longerSide = 1.12f;  // in a cell of 1.3
  // The longer side becomes 1.12 and the other keeps its proportion: a picture of 2 by 1 is scaled
  // by 0.56 to 1.12 by 0.56. At least one side must be above zero.
  return longerSide / std::max(picture.Size.x, picture.Size.y);
}
void MergeItem::Initialize(const MergeBoard::Item& item, const MergeItemLook& look, bool isLargest) {
  _picture->SetSprite(look.Picture);
  if (look.Picture) _picture->SetSize(look.Picture->Size * PictureScale(*look.Picture));
  _halfOpenScale = look.HalfOpenScale;
  _halfOpenOffset = look.HalfOpenOffset;
  _isLargest = isLargest;
  // Comes last, because SetBox reads _isLargest and, through ShowPicture, the half-open scale and
  // offset set above.
  SetBox(item.Box);
}
void MergeItem::SetBox(BoxStage box) {
  _box = box;
  const bool isInBox = box != BoxStage::Open;
  for (const auto& part : {_boxShadow, _boxBack, _boxFront}) part->Object().SetActive(isInBox);
  _boxLid->Object().SetActive(box == BoxStage::Closed);
  _largest->SetActive(_isLargest && box != BoxStage::Closed);
  ShowPicture();
}
// Sets the scale outright, which also undoes what a killed hover left on the picture.
void MergeItem::ShowPicture() {
  const bool isInBox = _box != BoxStage::Open;
  _picture->Object().SetActive(_box != BoxStage::Closed);
  _picture->Object().SetLocalScale(isInBox ? _halfOpenScale : 1);
  _picture->Object().SetLocalPosition(isInBox ? _halfOpenOffset : Vec3(0));
}

void MergeItem::SetOrder(int order) {
  _sorting->SetOrder(order);
}

// Killing _move runs its OnKill, which may set the order, scale and visibility. Callers must
// therefore set their own values after this call, as Lift does. The flag is cleared here because a
// flight clears it only on landing.
void MergeItem::StopMoving() {
  _isFlying = false;
  _move.Kill();
  _scale.Kill();
  StopLeaning();
}
void MergeItem::Lift(int order) {
  StopMoving();
  SetOrder(order);
  Object().SetLocalScale(LiftScale);
}
// Stops no tween, so Lift must come first, or a running glide would pull the item away from the
// finger.
void MergeItem::Follow(Vec3 place) {
  Object().SetLocalPosition(place);
}
void MergeItem::MoveTo(Vec3 place, int order) {
  constexpr float speed = 20, shortest = 0.25f;
  StopMoving();
  // Up to a distance of 5 the shortest time counts: one cell of 1.3 would take 0.065 s and gets
  // 0.25 s, while a way of 10 takes 0.5 s.
  const float seconds = std::max(glm::distance(Object().LocalPosition(), place) / speed, shortest);
  const auto settle = [this, order] {
    Object().SetLocalScale(1);
    SetOrder(order);
  };
  _move = Sequence::Create(this)
              .Append(Tween::MoveLocalTo(Object(), place, seconds))
              .Join(Tween::ScaleTo(Object(), 1, seconds / 2))
              .OnKill({this, settle});
}

// Flies in a bow from where the item is. Items thrown by another one grow until they are half way, those from the
// button until they land.
void MergeItem::Fly(Vec3 to, const MergeFlight& flight, int order, Callback<> onLanded) {
  StopMoving();
  _isFlying = true;
  const Bow& bow = Bows[flight.From];
  const Vec3 from = Object().LocalPosition();
  const bool isFromItem = flight.From == MergeFlight::FromItem;
  float side = to.x >= 0 ? -bow.Side : bow.Side;
  // An item thrown almost straight up or down has no side swing. Otherwise the side depends on the
  // direction: from (0, 0) to (2, 1) both comparisons are true and the middle shifts by -0.58, to
  // (2, -1) they differ and it shifts by 0.58.
  if (isFromItem) side = std::abs(from.x - to.x) < 0.1f ? 0 : (from.x < to.x) == (to.y > from.y) ? bow.Side : -bow.Side;
  const Vec3 middle = (from + to) * 0.5f + Vec3(side, 2 * bow.Up, 0);
  auto path = BezierUtils::CalculateCubicBezierPath(from, middle, to, bow.Segments);
  // A path of length 5 is half of FarAway, so it takes 0.3 s from the button and 0.45 s from
  // another item.
  const float seconds = Lerp(bow.Shortest, bow.Longest, BezierUtils::CalculateLength(path) / FarAway);
  // The bow was worked out in the parent's space, as `from` and `to` are local places, but Follow
  // is given world points.
  for (Vec3& point : path) point = Object().Parent()->ToWorld(point);
  const float scale = Lerp(1.2f, 1.5f, std::abs(to.y - from.y) / FarAway);
  Object().SetLocalScale(1);
  if (flight.Delay > 0) _scaled->SetActive(false);  // still inside the item that throws it

  const auto appear = [this] { _scaled->SetActive(true); };
  const auto land = [this, to, onLanded] {
    _isFlying = false;
    Object().SetLocalPosition(to);
    PlayBlop();
    onLanded();
  };
  // Turns the picture on again too, since a flight killed during its delay would otherwise leave
  // the item hidden.
  const auto settle = [this, order] {
    _scaled->SetActive(true);
    Object().SetLocalScale(1);
    SetOrder(order);
  };
  const float start = flight.Delay, half = seconds / 2;
  auto way =
      Sequence::Create(this)
          .CallAt(start, {this, appear})
          .Insert(start, Tween::Follow(Object(), path, seconds).SetEase(isFromItem ? Ease::OutQuad : Ease::InOutSine));
  // An item's throw has a second tween back to 1. From the button the scale is still large at the
  // end, and settle brings it down.
  if (isFromItem)
    way.Insert(start, Tween::ScaleTo(Object(), scale, half))
        .Insert(start + half, Tween::ScaleTo(Object(), 1, half).SetEase(Ease::InQuad));
  else
    way.Insert(start + half, Tween::ScaleTo(Object(), scale, half));
  // A flight cut short still gets its order and scale from settle, but it stays where it was and
  // onLanded is not called.
  _move = way.OnComplete({this, land}).OnKill({this, settle});
}

void MergeItem::MergeInto(Vec3 place) {
  constexpr float seconds = 0.06667f;
  StopMoving();
  SetHovered(false);
  // The move takes half as long as the shrinking, so the item is already in place while it is
  // still getting smaller.
  _move = Sequence::Create(this)
              .Append(Tween::ScaleTo(*_scaled, BornScale, seconds).SetEase(Ease::OutSine))
              .Join(Tween::MoveLocalTo(Object(), place, seconds / 2).SetEase(Ease::OutSine))
              .OnComplete({this, [this] { Recycle(); }});
}
// Meant for an item with no jump running: PlayBlop kills _scale first, and the OnKill of a running
// jump would replace the small starting scale with 1.
void MergeItem::PlayBorn() {
  _scaled->SetLocalScale(BornScale);
  PlayBlop();
}
void MergeItem::PlayBlop() {
  _scale.Kill();
  _scale = Jump(*_scaled, {{0.85f, 0.1f, Ease::InOutSine},
                           {1.18f, 0.06667f, Ease::InSine},
                           {0.98f, 0.1f, Ease::InQuad},
                           {1, 0.08333f, Ease::InOutSine}});
}
void MergeItem::PlaySelected() {
  // Completed rather than killed, so that a running motion reaches its end before the new jump
  // starts.
  _scale.Complete();
  AudioService::Instance().Play(AudioTag::Merge_Event_Item_Select);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  _scale = Jump(*_scaled, {{1.159f, 0.135f, Ease::Linear},
                           {0.94f, 0.0747f, Ease::Linear},
                           {1.053f, 0.0603f, Ease::Linear},
                           {1, 0.045f, Ease::Linear}});
}

void MergeItem::Flash(float alpha, float seconds) {
  // Killed before the box is checked, so a light still burning goes out even if the box has been
  // opened since.
  _shine.Kill();
  if (_box == BoxStage::Open) return;
  _shine = Sequence::Create(this)
               .Append(Tween::FadeTo(*_boxShine, alpha, seconds / 2))
               .Append(Tween::FadeTo(*_boxShine, 0, seconds / 2))
               .OnKill({this, [this] { _boxShine->SetAlpha(0); }});
}
void MergeItem::PlayWobble() {
  constexpr float seconds = 0.48333f;
  if (_isFlying) return;  // the wobble would end the flight for good
  StopMoving();
  Flash(0.35f, seconds);
  // Only the third axis has a strength, so the box tilts in the plane of the board. StopMoving has
  // ended an earlier wobble and set it upright, so quick taps do not add up.
  _move = Tween::ShakeTurn(*_leaning, {.Strength = {0, 0, 9}, .Vibrato = 14, .Randomness = 0}, seconds)
              .OnKill({this, [this] { _leaning->SetLocalEuler(Vec3(0)); }});
  AudioService::Instance().Play(AudioTag::Merge_Event_Box_Feedback);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}

void MergeItem::SetHovered(bool isHovered) {
  constexpr float seconds = 0.11667f;
  _hover.Kill();
  // A boxed picture has its own resting scale: at 0.5 it grows to 0.6 and returns to 0.5, not to
  // 1.
  const float scale = _box == BoxStage::Open ? 1 : _halfOpenScale;
  _hover = Tween::ScaleTo(_picture->Object(), isHovered ? scale * HoverScale : scale, seconds);
  if (isHovered) Flash(0.45f, 2 * seconds);
}

void MergeItem::LeanTo(Vec3 place) {
  constexpr float distance = 0.15f, seconds = 0.2f;
  // A box does not lean. Its light lasts 0.8 s, as long as the four loops of 0.2 s below.
  if (_box != BoxStage::Open) return Flash(0.45f, 4 * seconds);
  // Only the direction counts: the item leans by 0.15 whether its twin is one cell away or five.
  const Vec3 way = Normalized(place - Object().LocalPosition()) * distance;
  _lean.Kill();
  _lean = Tween::MoveLocalTo(*_leaning, way, seconds)
              .SetEase(Ease::InOutSine)
              .SetLoops(4, Loop::ThereAndBack)
              .OnKill({this, [this] { _leaning->SetLocalPosition(Vec3(0)); }});
}
void MergeItem::StopLeaning() {
  _lean.Kill();
}
void MergeItem::PlayShine() {
  // Gives way to whatever runs in _scale. That may be Vanish, whose tween must complete for the
  // item to be recycled.
  if (!_scale.IsActive())
    _scale =
        Jump(*_scaled, {{1.1f, 0.15f, Ease::InOutSine}, {0.97f, 0.12f, Ease::InOutSine}, {1, 0.1f, Ease::InOutSine}});
}
void MergeItem::Vanish() {
  StopMoving();
  // Recycling hangs on this tween, so nothing may kill _scale during these 0.3 s, be it StopMoving
  // or PlayBlop.
  _scale = Tween::ScaleTo(*_scaled, 0, 0.3f).SetEase(Ease::InBack).OnComplete({this, [this] { Recycle(); }});
}
}  // namespace game
