#pragma once
#include "engine/core/Routines.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class RectFrame;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class PackContentsView;
class StickerRewardDisplay;
class TypesetterTemplate;

// A step of the merge event's track: an item of the main tree, and the reward for making it the first time.
class MergeMarathonEntry final : public Component {
 public:
  void Initialize(int level, bool isCompleted);
  void ShowState(bool isCompleted);
  // The item was made for the first time: its rewards jump out, and the step is done.
  Sequence PlayClaimAnimation(int sortingOrder);

  RectFrame& Frame() const;
  SceneObject& Icon() const;
  void Destroyed() override { _done.Kill(); }

 private:
  void ShowTooltip();

  Ref<RectFrame> _frame;
  Ref<SpriteRenderer> _background, _itemIcon;
  Ref<TypesetterTemplate> _levelText;
  Ref<SceneObject> _reward, _tick;
  Ref<StickerRewardDisplay> _rewardDisplay;
  Ref<PackContentsView> _packContents;  // below the display
  Ref<SceneObject> _gift;
  Ref<ActionButton> _actionButton;

  std::vector<RewardData> _rewards;
  bool _isCompleted = false;
  Sequence _done;
  FIELDS(Component, _frame, _background, _itemIcon, _levelText, _reward, _tick, _rewardDisplay, _packContents, _gift,
         _actionButton)
};
}  // namespace game
