/*
 * Animates one card from the pouch to its place, including the turn from back to front. SetPlace
 * has to come before PlayOpenAnimation, which flies to the stored place and scale. A known card
 * turns during its flight; a new one lands face down and turns in TryPlayNewOpenAnimation,
 * followed by Celebrate. `_flight` and `_turning` hold the running sequences, so that
 * SkipOpenAnimation can drop them and Rest can finish them.
 */
#include "collection/packs/CardRewardView.h"

#include <AudioTags.h>

#include "collection/cards/CardLooks.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/PassingLight.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(CardRewardView);

namespace {
constexpr int LandedOrder = 60, FlyingOrder = 500, OrdersOfACard = 50;

void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}
}  // namespace

void CardRewardView::Initialize(const Card& card, bool isNew) {
  _rarity = card.Rarity;
  _isNew = isNew;
  _view->Initialize(CardLooks::Face(card, isNew));
  // The badge would give a new card away early; Celebrate or SkipOpenAnimation shows it.
  _view->SetIsNewBadgeActive(false);
  if (IsGolden()) _backPicture->SetSprite(_goldenBack);
  _front->SetActive(false);
}
void CardRewardView::SetPlace(Vec3 place, float scale) {
  _place = place;
  _scale = scale;
}

void CardRewardView::PlayOpenAnimation(int index) {
  constexpr float seconds = 0.5f, aside = Frames(23);
  // Cards in flight lie 50 orders apart, later ones on top: the third gets 500 + 50 * 2 = 600. The
  // order is applied at frame 11; until then the card keeps the one it had in the pouch.
  const int order = FlyingOrder + OrdersOfACard * index;
  const Callback<> pulse = [] { Pulse(HapticFeedbackType::Selection); };
  SceneObject& card = Object();
  _flight = Sequence::Create(this)
                .Append(Tween::MoveLocalTo(card, Axis::Y, _place.y, seconds).SetEase(Ease::OutBack, 1.1f))
                .CallAt(Frames(4), [] { AudioService::Instance().Play(AudioTag::Pack_Open_Card); })
                .Insert(Frames(7), Tween::MoveLocalTo(card, Axis::X, _place.x, aside).SetEase(Ease::OutSine))
                .Insert(Frames(7), Tween::ScaleTo(card, _scale, aside).SetEase(Ease::OutSine))
                .Insert(Frames(7), Tween::TurnLocalTo(card, Quat(1, 0, 0, 0), aside).SetEase(Ease::OutBack))
                .CallAt(Frames(11), {this, [this, order] { SetOrder(order); }})
                .CallAt(0.4f, pulse)
                .OnComplete({this, [this] { SetOrder(LandedOrder); }});
  // Runs from frame 7 to 25, while the card is in the air.
  if (!_isNew) _flight.Insert(Frames(7), Turn(Frames(18)));
}

// Narrows to its edge, and shows its other side.
Sequence CardRewardView::Turn(float seconds) {
  // The front starts with no width and widens in the second half, after the back has narrowed to
  // nothing. The two sides are swapped at that moment, when neither can be seen.
  _front->SetLocalScale({0, 1, 1});
  const Callback<> showFront{this, [this] { ShowFront(); }};
  return Sequence::Create(this)
      .Append(Tween::ScaleTo(*_back, {0, 1, 1}, seconds / 2).SetEase(Ease::InSine))
      .Call(showFront)
      .Append(Tween::ScaleTo(*_front, 1, seconds / 2).SetEase(Ease::OutBack));
}
void CardRewardView::ShowFront() {
  _back->SetActive(false);
  _front->SetActive(true);
}

void CardRewardView::TryPlayNewOpenAnimation() {
  if (!_isNew) return IsGolden() ? void(PassLight(*this, _lightPictures)) : void();
  constexpr float larger = 1.12f;
  const Callback<> celebrate{this, [this] { Celebrate(); }};
  _turning = Sequence::Create(this)
                 .Append(Tween::ScaleTo(Object(), _scale * larger, Frames(12)).SetEase(Ease::OutSine))
                 .Insert(0, Turn(Frames(22)))
                 .CallAt(Frames(22), celebrate)
                 .Append(Tween::ScaleTo(Object(), _scale, Frames(14)).SetEase(Ease::OutBack));
}
void CardRewardView::Celebrate() {
  _view->SetIsNewBadgeActive(true);
  _newCardParticle->Play();
  _rays->SetActive(IsGolden());
  PassLight(*this, _lightPictures, Frames(25));
  if (!IsGolden()) return;
  AudioService::Instance().Play(AudioTag::MilestoneReward_Frame_Hit);
  Pulse(HapticFeedbackType::Heavy);
}

void CardRewardView::SkipOpenAnimation() {
  // Both must stop before the final state is set, or they would go on moving the card.
  _flight.Kill();
  _turning.Kill();
  ShowFront();
  // An interrupted Turn may have left the front narrow.
  _front->SetLocalScale(1);
  _view->SetIsNewBadgeActive(_isNew);
  _rays->SetActive(_isNew && IsGolden());
  SceneObject& card = Object();
  card.SetLocalPosition(_place);
  card.SetLocalRotation(Quat(1, 0, 0, 0));
  // The card doesn't jump to its place in full size but grows there from nothing, between frames 5
  // and 16.
  card.SetLocalScale(0);
  SetOrder(LandedOrder);
  _flight = Sequence::Create(this).Insert(Frames(5), Tween::ScaleTo(card, _scale, Frames(11)).SetEase(Ease::OutBack));
}

void CardRewardView::Rest() {
  _flight.Complete();
  _turning.Complete();
  // Put out last, since finishing the turn may run Celebrate, which lights them for a golden card.
  _rays->SetActive(false);
}
}  // namespace game
