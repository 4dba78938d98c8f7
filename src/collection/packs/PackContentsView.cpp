#include "collection/packs/PackContentsView.h"

#include "collection/dialogs/PackMoreInformationDialog.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "player/CardPacks.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PackContentsView);

PackContentsView& PackContentsView::Create(SceneObject& parent, InventoryType pack) {
  auto& view = Instantiate<PackContentsView>("Collection/PackContents", &parent);
  const int cards = CardPacks::Instance().CardsIn(pack);
  view._card->SetActive(cards > 0);  // none for a wild card
  view._count->SetText(std::to_string(cards));
  view._button->AssignAction([] { PackMoreInformationDialog::Open(); });
  return view;
}
void PackContentsView::SetSorting(SortingLayer layer, int order) {
  for (const auto& sprite : _sprites) {
    sprite->SetLayer(layer);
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
