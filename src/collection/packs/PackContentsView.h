#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/InventoryType.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// At a corner of a card pack that is shown as a reward: how many cards are in it, and a button that leads to more.
class PackContentsView final : public Component {
 public:
  // Made below `parent`, in whose middle stands the picture of a pack or wild card, PackShow::UsualHeight high.
  static PackContentsView& Create(SceneObject& parent, InventoryType pack);
  // Hidden if the reward is neither.
  void Show(InventoryType reward);
  void SetSorting(SortingLayer layer, int order);
  void SetAlpha(float alpha);

 private:
  Ref<SceneObject> _card;
  Ref<TextRenderer> _count;
  Ref<ActionButton> _button;                  // covers the whole pack
  std::vector<Ref<SpriteRenderer>> _sprites;  // from the lowest one up
  FIELDS(Component, _card, _count, _button, _sprites)
};
}  // namespace game
