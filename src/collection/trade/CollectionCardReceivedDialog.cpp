#include "collection/trade/CollectionCardReceivedDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/sets/Celebrations.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/RewardRows.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileView.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ReceivedCardView);
COMPONENT(CollectionCardReceivedDialog);

void ReceivedCardView::Initialize(const ReceivedCard& card) {
  _card->Initialize(CardLooks::Face(*CollectionCardService::GetCardDatumById(card.CardId), card.IsNewCard));
  // The helpers of the game give cards without a name.
  const bool hasSender = !card.SenderNickname.empty();
  _fromText->SetText(hasSender ? FastLocalize::Get("from") : "");
  _nicknameText->SetText(card.SenderNickname);
  if (!hasSender) return;
  auto& picture = ProfileAssetProvider::Instance().GetProfileViewWithBadge(card.SenderProfile, *_profileContainer);
  picture.SetSortingData({SortingLayer::Dialog, 30});
}

void CollectionCardReceivedDialog::Open(const Claimed& claimed) {
  if (!claimed.Cards.empty())
    DialogService::Instance().OpenDialog<CollectionCardReceivedDialog>(
        "Dialogs/Collection/CollectionCardReceivedDialog", claimed);
}
void CollectionCardReceivedDialog::Initialize(const Claimed& claimed) {
  constexpr size_t most = 6;
  _claimed = claimed;
  const auto& cards = claimed.Cards;
  _titleText->SetText(FastLocalize::Get(cards.size() > 1 ? "cards_received" : "card_received"));
  const size_t shown = cards.size() > most ? most - 1 : cards.size();
  int others = claimed.Ducks;
  for (size_t i = 0; i < shown; ++i) {
    auto& tile = Instantiate<ReceivedCardView>("Collection/ReceivedCard", _cards.Get());
    tile.Initialize(cards[i]);
    const int ducks = cards[i].IsNewCard ? 0 : CollectionCardService::GetCardDatumById(cards[i].CardId)->DuckValue();
    Add(tile.Object(), ducks);
    others -= ducks;
  }
  if (shown < cards.size()) {
    auto& more = Instantiate<TypesetterTemplate>("Collection/ReceivedCardsMore", _cards.Get());
    more.SetText(fmt::format("+{}", cards.size() - shown));
    Add(more.Object(), 0);
  }
  _otherDucks = DelayedRewardService::Instance().TakeOver(InventoryType::Duck, others);
  Arrange();
  // A task of the scene also runs below another dialog, and nothing else closes this one.
  _touchButton->AssignAction(
      {this, [this] { ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Collect()); }});
  AudioService::Instance().Play(AudioTag::Congratulations_Open);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
// Names stand on the dark itself, so nothing may shine through it.
void CollectionCardReceivedDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = 0.92f});
}
void CollectionCardReceivedDialog::Add(SceneObject& tile, int ducks) {
  _tiles.push_back({&tile, ducks, DelayedRewardService::Instance().TakeOver(InventoryType::Duck, ducks)});
}
void CollectionCardReceivedDialog::Arrange() const {
  constexpr Vec2 distance{3.05f, 5.4f};
  const int count = int(_tiles.size());
  if (count < 3) _cards->SetLocalScale(1.5f);  // there is room for large ones
  const RewardRows rows = count > 3 ? RewardRows{(count + 1) / 2, count / 2} : RewardRows{count};
  for (size_t i = 0; i < _tiles.size(); ++i) {
    const RewardPlace place = PlaceInRows(rows, i);
    _tiles[i].View->SetLocalPosition({distance.x * place.X, distance.y * place.Y, 0});
  }
}

void CollectionCardReceivedDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  for (const auto& tile : _tiles) {
    tile.View->SetLocalScale(0);
    _showAnimation.Insert(0, Tween::ScaleTo(*tile.View, 1, Frames(26)).SetEase(Ease::OutBack));
  }
  _showAnimation.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
Routine CollectionCardReceivedDialog::Collect() {
  SetInteractionsActive(false);
  _touchButton->Object().SetActive(false);
  // With a full album nobody needs ducks any more.
  if (!CollectionCardService::AreThereAnyMissingCards())
    for (ShownCard& card : _tiles) card.Ducks = 0;
  co_await ClearCards(&Object(), std::move(_tiles));
  Close();
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                      Celebrations::Play(_claimed.CompletedSets, _claimed.IsAlbumFull));
}
}  // namespace game
