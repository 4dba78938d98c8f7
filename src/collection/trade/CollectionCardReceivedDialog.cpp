#include "collection/trade/CollectionCardReceivedDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/sets/Celebrations.h"
#include "engine/scene/ComponentClass.h"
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
  _ducks = DelayedRewardService::Instance().TakeOver(InventoryType::Duck, claimed.Ducks);
  const auto& cards = claimed.Cards;
  _titleText->SetText(FastLocalize::Get(cards.size() > 1 ? "cards_received" : "card_received"));
  const size_t shown = cards.size() > most ? most - 1 : cards.size();
  for (size_t i = 0; i < shown; ++i) {
    auto& tile = Instantiate<ReceivedCardView>("Collection/ReceivedCard", _cards.Get());
    tile.Initialize(cards[i]);
    _tiles.push_back(&tile.Object());
  }
  if (shown < cards.size()) {
    auto& more = Instantiate<TypesetterTemplate>("Collection/ReceivedCardsMore", _cards.Get());
    more.SetText(fmt::format("+{}", cards.size() - shown));
    _tiles.push_back(&more.Object());
  }
  Arrange();
  _touchButton->AssignAction({this, [this] { Collect(); }});
  AudioService::Instance().Play(AudioTag::Congratulations_Open);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
void CollectionCardReceivedDialog::Arrange() const {
  constexpr Vec2 distance{3.05f, 5.4f};
  const int count = int(_tiles.size());
  const RewardRows rows = count > 3 ? RewardRows{(count + 1) / 2, count / 2} : RewardRows{count};
  for (size_t i = 0; i < _tiles.size(); ++i) {
    const RewardPlace place = PlaceInRows(rows, i);
    _tiles[i]->SetLocalPosition({distance.x * place.X, distance.y * place.Y, 0});
  }
}

void CollectionCardReceivedDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  for (const auto& tile : _tiles) {
    tile->SetLocalScale(0);
    _showAnimation.Insert(0, Tween::ScaleTo(*tile, 1, 13 / 30.f).SetEase(Ease::OutBack));
  }
  _showAnimation.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
void CollectionCardReceivedDialog::Collect() {
  SetInteractionsActive(false);
  _collecting = Sequence::Create(this);
  for (const auto& tile : _tiles) _collecting.Insert(0, Tween::ScaleTo(*tile, 0, 0.2f).SetEase(Ease::InBack));
  _collecting.OnComplete({this, [this] {
                            Close();
                            ScopeManager::Instance().CreateTask(
                                ServiceScopeType::MainSceneScope,
                                Celebrations::Play(_claimed.CompletedSets, _claimed.IsAlbumFull));
                          }});
}
}  // namespace game
