#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// A small picture of a reward and its amount: at the end of a bar, in a row, on a tag.
class StickerRewardDisplay final : public Component {
 public:
  void SetRewardData(const RewardData& reward);
  const RewardData& Reward() const { return _reward; }
  void SetSorting(SortingLayer layer, int order);

  // For a reward that the player has won: a copy rises and fades.
  void PlayFloatRewardAnimation(int sortingOrder, float seconds) const;
  // A copy jumps, and flies on to where it is counted.
  Sequence PlayJumpAndMoveAnimation(Vec3 destination, Vec3 jump) const;
  // Shrinks, calls `onChange` to set the next reward, and grows again. `seconds` is the time for each half.
  void PlayTargetChangeAnimation(Callback<> onChange, float seconds);

 private:
  Ref<SceneObject> _scaleContainer;
  Ref<SpriteRenderer> _rewardIcon;
  Ref<TextRenderer> _amountText;
  RewardData _reward;
  Sequence _targetChange;
  FIELDS(Component, _scaleContainer, _rewardIcon, _amountText)
};
}  // namespace game
