#pragma once
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/CardRarity.h"

namespace game {
enum class CardTextPosition { Default, Center };  // below the picture, or in the middle of a card that has none

// What a card of the collection looks like.
struct CardVisualProperties {
  std::string CardName{};
  int DuckCount = 0;
  std::shared_ptr<Sprite> CardSprite{}, DuckSprite{};
  Colour BottomColor{};
  bool IsNewCard = false;
  CardRarity Rarity = CardRarity::Common;
  CardTextPosition TextPosition = CardTextPosition::Default;
};

// Draws one card, wherever cards are shown.
class CardViewBase : public PoolableObject {
 public:
  virtual void Initialize(const CardVisualProperties& cardVisualProperties);
  // How many ducks the card is worth. Golden cards count twice.
  int GetDuckCount() const;
  void SetIsNewBadgeActive(bool isActive) { _newBadge->SetActive(isActive); }
  // The object that animations scale.
  SceneObject& AnimationContainer() const { return *_scaleContainer; }

  // Draws the lowest part of the card at this order; the other parts keep their distance above it. Unless
  // `skipDialogSorting` is true, the order is relative to the first order of the top dialog.
  void SetSortingOrder(int sortingOrder, bool skipDialogSorting = false);
  // For cards in lists that are cut off at their edges.
  void SetMaskInteraction(MaskInteraction interaction);

 private:
  void ShowDucks();
  void PlaceName();

  Ref<TypesetterTemplate> _cardNameText;
  Ref<SpriteRenderer> _cardSpriteRenderer, _frame;
  std::vector<std::shared_ptr<Sprite>> _frames;  // by CardRarity
  std::vector<Ref<SpriteRenderer>> _duckSprites, _bottomSprites;
  Ref<SceneObject> _newBadge, _scaleContainer;
  Colour _emptyCardNameTextColor;
  std::string _emptyCardNameFont = "Plain", _defaultCardNameFont = "AguBlack_Default";

  CardVisualProperties _cardVisualProperties;
  FIELDS(PoolableObject, _cardNameText, _cardSpriteRenderer, _frame, _frames, _duckSprites, _bottomSprites, _newBadge,
         _scaleContainer, _emptyCardNameTextColor, _emptyCardNameFont, _defaultCardNameFont)
};
}  // namespace game
