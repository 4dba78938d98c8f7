#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/scene/Component.h"

namespace game {
class ActionButton;
class CardViewBase;
class TypesetterTemplate;

// A place in the album, with its card or its name. A tap takes the card out and shows it larger.
class SetCardView final : public Component {
 public:
  void Show(const Card& card);
  // The player has looked at the card.
  void HideNewBadge();
  // Shows or hides the card. Its place is empty while the card is shown elsewhere.
  void SetCardActive(bool isActive);
  CardViewBase& CardView() const;

 private:
  Ref<CardViewBase> _cardView;
  Ref<ActionButton> _actionButton;
  Ref<SceneObject> _duplicateAmountContainer;
  Ref<TypesetterTemplate> _duplicateAmountText;
  int _cardId = 0;
  FIELDS(Component, _cardView, _actionButton, _duplicateAmountContainer, _duplicateAmountText)
};
}  // namespace game
