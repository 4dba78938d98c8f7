#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class MatchItem;
class MatchItemModel;
struct MatchItemData;

// A copy with a line around it that lies over an item of the board, to point it out for a moment.
class HintItem : public Component {
 public:
  void Created() override;
  void ShowAsHint(MatchItem& matchItem, const MatchItemData& itemData, float hintDuration);
  // Follows its item; every frame.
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
