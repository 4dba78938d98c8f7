/*
 * Fills a card's parts from one set of properties and places it among other drawn things.
 * Initialize stores the properties first, because ShowDucks, PlaceName and GetDuckCount read them
 * from there. As cards are pooled, it sets the parts anew for either kind of card instead of
 * relying on their earlier state.
 */
#include "ui/CardViewBase.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(CardViewBase);

void CardViewBase::Initialize(const CardVisualProperties& cardVisualProperties) {
  _cardVisualProperties = cardVisualProperties;
  _cardSpriteRenderer->SetSprite(cardVisualProperties.CardSprite);
  // Throws if there is no frame for the rarity, so `_frames` needs one for each value, in the
  // enum's order.
  _frame->SetSprite(_frames.at(size_t(cardVisualProperties.Rarity)));
  _cardNameText->SetText(cardVisualProperties.CardName);
  SetIsNewBadgeActive(cardVisualProperties.IsNewCard);
  for (const auto& sprite : _bottomSprites) sprite->SetColour(cardVisualProperties.BottomColor);
  ShowDucks();
  PlaceName();
}
int CardViewBase::GetDuckCount() const {
  // This is the worth, not the number drawn: a golden card with 3 ducks shows 3 and counts as 6.
  return _cardVisualProperties.DuckCount * (_cardVisualProperties.Rarity == CardRarity::Golden ? 2 : 1);
}

void CardViewBase::ShowDucks() {
  const int room = int(_duckSprites.size()), wanted = _cardVisualProperties.DuckCount;
  if (wanted > room) LogManager::LogWarning(LogTag::Collection, "A card has {} ducks, and room for {}", wanted, room);
  const int count = std::clamp(wanted, 0, room);
  constexpr float duckSpacing = 0.4f;
  // Runs over all the places, not just the wanted ones, so that ducks left from an earlier card
  // are hidden.
  for (int i = 0; i < room; ++i) {
    SpriteRenderer& duck = *_duckSprites[size_t(i)];
    duck.SetSprite(_cardVisualProperties.DuckSprite);
    duck.Object().SetActive(i < count);
    // Centres the row around zero: two ducks stand at -0.2 and 0.2, three at -0.4, 0 and 0.4.
    duck.Object().SetLocalPosition({duckSpacing * (float(i) - float(count - 1) / 2), 0, 0});
  }
}

void CardViewBase::PlaceName() {
  const bool isCentred = _cardVisualProperties.TextPosition == CardTextPosition::Center;
  Vec3 place = _cardNameText->Object().LocalPosition();
  place.y = isCentred ? 0.54f : -1.14f;
  _cardNameText->Object().SetLocalPosition(place);
  _cardNameText->SetColour(isCentred ? _emptyCardNameTextColor : Colour{1, 1, 1, 1});
  _cardNameText->UpdateMaterial(isCentred ? _emptyCardNameFont : _defaultCardNameFont);
  MaterialValues underlay;
  if (isCentred) underlay.Set("_UnderlayColor", _emptyCardNameTextColor);
  // Passed on even when empty, since the card may have had a centred name with an underlay before.
  _cardNameText->SetOverrides(underlay);
}

void CardViewBase::SetSortingOrder(int sortingOrder, bool skipDialogSorting) {
  if (!skipDialogSorting)
    sortingOrder += (DialogService::Instance().DialogCount() - 1) * DialogService::DialogMaxRendererCount;
  // Moves the whole tree by one difference: if the lowest part is at 3 and 10 is wanted, all parts
  // go up by 7.
  SortingExtensions::AddSortingOffset(Object(), sortingOrder - SortingExtensions::GetMinSortingOrder(Object()));
}
void CardViewBase::SetMaskInteraction(MaskInteraction interaction) {
  for (Renderer* renderer : Object().GetAllInTree<Renderer>()) renderer->SetMaskInteraction(interaction);
}
}  // namespace game
