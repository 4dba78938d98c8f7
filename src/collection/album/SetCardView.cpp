/*
 * Draws one place of the album from the number of copies the player has, and opens the enlarged
 * card on a tap. The dialog gets a reference to this view and calls back into it, to clear the
 * badge, to hide the card while it is away and to draw it again after a copy was sent.
 */
#include "collection/album/SetCardView.h"

#include "collection/album/CollectionSetSelectedCardDialog.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/CardViewBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SetCardView);

void SetCardView::Show(const Card& card) {
  _cardId = card.Id;
  const int amount = CollectionCardService::Instance().GetCardAmount(card.Id);
  const bool isNew = CollectionService::Instance().IsCardNewlyAcquired(card.Id);
  _cardView->Initialize(amount > 0 ? CardLooks::Face(card, isNew) : CardLooks::Empty(card));
  _duplicateAmountContainer->SetActive(amount > 1);
  _duplicateAmountText->SetText(fmt::format("+{}", amount - 1));
  // The card is captured by value, because the tap comes long after the caller's reference may
  // have ended.
  _actionButton->AssignAction({this, [this, card] {
    DialogService::Instance().OpenDialog<CollectionSetSelectedCardDialog>(
        "Dialogs/Collection/CollectionSetSelectedCardDialog", card, *this);
  }});
}
CardViewBase& SetCardView::CardView() const {
  return *_cardView;
}
void SetCardView::HideNewBadge() {
  _cardView->SetIsNewBadgeActive(false);
  // Hiding the badge alone would not last: the next Show asks the service again and would bring it
  // back.
  CollectionService::Instance().RemoveSeenNewlyAcquiredCards({_cardId});
}
void SetCardView::SetCardActive(bool isActive) {
  _cardView->Object().SetActive(isActive);
}
}  // namespace game
