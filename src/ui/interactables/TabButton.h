#pragma once
#include "ui/interactables/ActionButton.h"

namespace game {
// A button that stands out while what it leads to is shown: Kit/Tab.
class TabButton final : public Component {
 public:
  void AssignAction(Callback<> action) const { _actionButton->AssignAction(std::move(action)); }
  void Select(bool isSelected) const { _face->SetSprite(isSelected ? _selectedSprite : _unselectedSprite); }

 private:
  Ref<ActionButton> _actionButton;
  Ref<SpriteRenderer> _face;
  std::shared_ptr<Sprite> _selectedSprite, _unselectedSprite;
  FIELDS(Component, _actionButton, _face, _selectedSprite, _unselectedSprite)
};
}  // namespace game
