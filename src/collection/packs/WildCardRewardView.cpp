/*
 * Animates a card that comes up from below, leafs through faces of its set and ends on the one
 * that was won. Initialize puts it out of sight, Appear brings it in and leaves it blank, and
 * Reveal leafs again, slower and slower, up to the won face. Both routines build on Turn, which
 * calls Show to swap the side, and both fill up their time with a last wait.
 */
#include "collection/packs/WildCardRewardView.h"

#include <AudioTags.h>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/PassingLight.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(WildCardRewardView);

namespace {
constexpr float Scale = 1.5f;
constexpr float AppearSeconds = 4.3f, RevealSeconds = Frames(310);

void Play(AudioTag sound) {
  AudioService::Instance().Play(sound);
}
void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}
}  // namespace

void WildCardRewardView::Initialize(const Card& card, bool isNew) {
  _card = card;
  _isNew = isNew;
  Show(Side::Blank);
  Object().SetLocalScale(Scale);
  // Four units below the lower edge of the screen; Appear moves it up to 0.
  Object().SetLocalPosition({0, CameraService::Instance().GetBottomPosition(false) - 4, 0});
}

void WildCardRewardView::Show(Side side) {
  _front->SetActive(side != Side::Blank);
  _blank->SetActive(side == Side::Blank);
  if (side == Side::Blank) return;
  // Another card is one of the same set, because these are in memory anyway.
  const Card* card = nullptr;
  // Counts from 1 to SetId::Cards and starts over. _leaf is not reset between Appear and Reveal,
  // so the leafing goes on where it stopped. If a card is not found, the won one is shown instead.
  if (side == Side::Another)
    card = CollectionCardService::Instance().GetCardDatumById(_card.Set().CardId(1 + _leaf++ % SetId::Cards));
  _view->Initialize(CardLooks::Face(card ? *card : _card));
}
Sequence WildCardRewardView::Turn(Side side, float seconds) {
  Play(AudioTag::Pack_Open_Card);
  const Callback<> show{this, [this, side] { Show(side); }};
  // The side changes while the width is 0, so the swap itself is not seen.
  return Sequence::Create(this)
      .Append(Tween::ScaleTo(*_turned, {0, 1, 1}, seconds / 2).SetEase(Ease::InSine))
      .Call(show)
      .Append(Tween::ScaleTo(*_turned, 1, seconds / 2).SetEase(Ease::OutSine));
}

Routine WildCardRewardView::Appear() {
  constexpr int leaves = 14;
  constexpr float rise = 0.8f, turn = 0.16f;
  Play(AudioTag::Pack_Open_Pack_Appear);
  Tween::MoveLocalTo(Object(), Axis::Y, 0, rise).SetEase(Ease::OutBack);
  co_await Seconds(rise);
  Pulse(HapticFeedbackType::Medium);
  _rays->SetActive(true);
  for (int i = 0; i < leaves; ++i) co_await Turn(Side::Another, turn);
  co_await Turn(Side::Blank, turn * 2);
  PassLight(*this, {_blank->Get<SpriteRenderer>()});
  // The two extra turns are the last one to blank, which takes twice as long. That leaves 4.3 -
  // 0.8 - 0.16 * 16 = 0.94 seconds.
  co_await Seconds(std::max(0.f, AppearSeconds - rise - turn * (leaves + 2)));
}

Routine WildCardRewardView::Reveal() {
  constexpr int leaves = 11;
  constexpr float first = 0.1f, slower = 1.18f;
  float seconds = first, spent = 0;
  // Each turn takes 18% longer than the one before, from 0.1 to about 0.52 seconds. The turn to
  // the won face then takes about 0.62, which makes some 3.5 seconds in all.
  for (int i = 0; i < leaves; ++i, seconds *= slower) {
    co_await Turn(Side::Another, seconds);
    spent += seconds;
  }
  co_await Turn(Side::Won, seconds);
  spent += seconds;
  _view->SetIsNewBadgeActive(_isNew);
  _sparks->Play();
  PassLight(*this, _lightPictures, 0.3f);
  Play(AudioTag::MilestoneReward_Frame_Hit);
  Pulse(HapticFeedbackType::Heavy);
  Tween::ScaleTo(Object(), Scale * 1.12f, 0.12f).SetLoops(2, Loop::ThereAndBack);
  co_await Seconds(std::max(0.3f, RevealSeconds - spent));
  _rays->SetActive(false);
}
}  // namespace game
