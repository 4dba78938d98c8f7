#include "collection/album/CollectionSetSelectedCardDialog.h"

#include <AudioTags.h>

#include "collection/album/SetCardView.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "system/AudioService.h"
#include "ui/CardViewBase.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionSetSelectedCardDialog);

namespace {
constexpr float CardSelectedDuration = 0.25f, TextDuration = 0.31666666f;
// As it lies in the page.
void LieAt(CardViewBase& card, const SetCardView& place) {
  const SceneObject& there = place.CardView().Object();
  card.Object().SetPosition(there.Position());
  card.Object().SetLocalScale(Vec3(there.WorldScale().x / card.Object().Parent()->WorldScale().x));
}
}  // namespace

void CollectionSetSelectedCardDialog::Initialize(const Card& card, SetCardView& place) {
  _place = &place;
  place.HideNewBadge();
  const bool isOwned = CollectionCardService::Instance().IsCardOwned(card.Id);
  _cardView->Initialize(isOwned ? CardLooks::Face(card) : CardLooks::Empty(card));
  _cardView->Object().SetLocalScale(Vec3(_targetCardScale));
  _infoText->SetText(isOwned                             ? ""
                     : card.Rarity == CardRarity::Golden ? FastLocalize::Get("collection_collect_gold_cards")
                                                         : FastLocalize::Get("collection_collect_common_cards"));
  _backgroundButton->AssignAction({this, [this] { Close(); }});
  place.SetCardActive(false);
}

void CollectionSetSelectedCardDialog::Show(bool animate, bool) {
  DialogBase::Show(animate, true, Backdrop());
}
void CollectionSetSelectedCardDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  AudioService::Instance().Play(AudioTag::Set_Card_Growing);
  SceneObject& card = _cardView->Object();
  const Vec3 target = card.LocalPosition();
  LieAt(*_cardView, *_place);
  _infoText->SetAlpha(0);
  _showAnimation = Sequence::Create(this)
                       .Append(Tween::MoveLocalTo(card, target, CardSelectedDuration))
                       .Join(Tween::ScaleTo(card, _targetCardScale, CardSelectedDuration).SetEase(Ease::OutBack))
                       .Join(Tween::FadeTo(*_infoText, 1, TextDuration))
                       .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
  // It is his, so he turns it in his hand.
  card.SetLocalRotation(AngleAxis(-2, {0, 0, 1}));
  _swaying = Sequence::Create(this)
                 .Append(Tween::TurnLocalTo(card, AngleAxis(2, {0, 0, 1}), 1.6f).SetEase(Ease::InOutSine))
                 .SetLoops(-1, Loop::ThereAndBack);
}
void CollectionSetSelectedCardDialog::PlayCloseAnimation() {
  _swaying.Kill();
  if (!_place) return OnCloseAnimationCompleted();
  const SceneObject& there = _place->CardView().Object();
  SceneObject& card = _cardView->Object();
  _closeAnimation =
      Sequence::Create(this)
          .Append(Tween::MoveTo(card, there.Position(), CardSelectedDuration))
          .Join(Tween::ScaleTo(card, there.WorldScale().x / card.Parent()->WorldScale().x, CardSelectedDuration))
          .Join(Tween::TurnLocalTo(card, Quat(1, 0, 0, 0), CardSelectedDuration))
          .Join(Tween::FadeTo(*_infoText, 0, CardSelectedDuration))
          .OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
}
void CollectionSetSelectedCardDialog::Close(bool animate) {
  if (animate) AudioService::Instance().Play(AudioTag::Set_Card_Shrinking);
  DialogBase::Close(animate);
}
void CollectionSetSelectedCardDialog::Destroyed() {
  if (_place) _place->SetCardActive(true);
  DialogBase::Destroyed();
}
}  // namespace game
