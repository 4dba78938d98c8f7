/*
 * Shows the number of cards in a pack on top of its picture, with a button that opens more
 * information, and passes sorting and transparency on to its sprites and text.
 */
#include "collection/packs/PackContentsView.h"

#include "collection/dialogs/PackMoreInformationDialog.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "player/CardPacks.h"
#include "player/InventoryTypeUtil.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PackContentsView);

PackContentsView& PackContentsView::Create(SceneObject& parent, InventoryType pack) {
  auto& view = Instantiate<PackContentsView>("Collection/PackContents", &parent);
  view.Show(pack);
  return view;
}
void PackContentsView::Show(InventoryType reward) {
  Object().SetActive(InventoryTypeUtil::IsPackOrWildcard(reward));
  const int cards = CardPacks::Instance().CardsIn(reward);
  _card->SetActive(cards > 0);  // none for a wild card
  _count->SetText(std::to_string(cards));
  _button->AssignAction([] { PackMoreInformationDialog::Open(); });
}
void PackContentsView::SetSorting(SortingLayer layer, int order) {
  for (const auto& sprite : _sprites) {
    sprite->SetLayer(layer);
    // Raised before use: with order 10 and three sprites these get 11, 12 and 13. The number then
    // shares 13 with the topmost sprite, so the order of _sprites matters.
    sprite->SetOrder(++order);
  }
  _count->SetLayer(layer);
  _count->SetOrder(order);
}
void PackContentsView::SetAlpha(float alpha) {
  for (const auto& sprite : _sprites) sprite->SetAlpha(alpha);
  _count->SetAlpha(alpha);
}
}  // namespace game
