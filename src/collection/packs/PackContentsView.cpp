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
  view._card->Object().SetActive(cards > 0);  // none for a wild card
  view._count->SetText(std::to_string(cards));
  view._button->AssignAction([] { PackMoreInformationDialog::Open(); });
  return view;
}
void PackContentsView::SetSorting(SortingLayer layer, int order) {
  int above = order;
  for (Renderer* renderer : std::initializer_list<Renderer*>{_card.Get(), _count.Get(), _info.Get()}) {
    renderer->SetLayer(layer);
    renderer->SetOrder(++above);
  }
}
void PackContentsView::SetAlpha(float alpha) {
  _card->SetAlpha(alpha);
  _info->SetAlpha(alpha);
  _count->SetAlpha(alpha);
}
}  // namespace game
