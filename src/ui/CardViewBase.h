#pragma once
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/CardRarity.h"

namespace game {
enum class CardTextPosition { Default, Center };  // below the picture, or on a card without one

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
  // What the card is worth: golden ones count twice.
  int GetDuckCount() const;
  void SetIsNewBadgeActive(bool isActive) { _newBadge->SetActive(isActive); }
  // What animations scale.
  SceneObject& AnimationContainer() const { return *_scaleContainer; }

  // The lowest part is drawn at that order, the others as far above it as before. The order counts from the band of the
  // top dialog, unless `skipDialogSorting`.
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
