#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class MatchItem;
class MatchItemModel;
struct MatchItemData;

// An outlined copy of an item that lies over it for a moment, to point it out.
class HintItem : public Component {
 public:
  void Created() override;
  void ShowAsHint(MatchItem& matchItem, const MatchItemData& itemData, float hintDuration);
  // Follows the item. Call it every frame.
  void UpdateItemPosition();
  void DisableHint();

 private:
  Ref<MatchItemModel> _itemModel;
  Ref<MatchItem> _targetMatchItem;
  Sequence _hintSequence;
  Subscription _pauseStateUpdated;
  FIELDS(Component, _itemModel)
};
}  // namespace game
