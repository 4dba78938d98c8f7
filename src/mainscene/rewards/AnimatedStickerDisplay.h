#pragma once
#include <vector>

#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class Renderer;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class StickerRewardDisplay;

// A sticker of a reward that shows itself for a moment: it rises and fades, or jumps and flies somewhere. It is gone
// when its animation has ended. The template is "UI/MainScene/Event/AnimatedStickerDisplay".
class AnimatedStickerDisplay final : public Component {
 public:
  // Times in seconds at `Speed` 1.
  struct Rise {
    float GrowSeconds = 0.35f, Height = 2, Seconds = 0.9f, FadesAfter = 0.45f;
    float Speed = 1;
  };

  void Initialize(const RewardData& reward, Vec3 localPosition, float scale = 1);
  // Shows the same reward as `sticker`, and starts that far above it.
  void Initialize(const StickerRewardDisplay& sticker, float above);
  void SetSorting(SortingLayer layer, int order);

  Sequence DoFloatRewardAnimation(const Rise& rise);
  // Rises from the sticker's place on the heap or board, with a small hop.
  Sequence DoBlopAndFloatAnimation(const Rise& rise);
  // Grows in an arc to `jump`, lands there, and flies on to `destination`.
  Sequence DoJumpAndMoveRewardAnimation(Vec3 destination, Vec3 jump);

 private:
  Sequence FadeOut(float at, float seconds);

  Ref<SceneObject> _scaleContainer;
  Ref<SpriteRenderer> _rewardIcon;
  Ref<TextRenderer> _amountText;
  std::vector<Ref<Renderer>> _particleRenderers;
  Curve _floatingSpawnCurve, _blopAndFloatScaleCurve, _blopAndFloatYCurve;
  FIELDS(Component, _scaleContainer, _rewardIcon, _amountText, _particleRenderers, _floatingSpawnCurve,
         _blopAndFloatScaleCurve, _blopAndFloatYCurve)
};

// Stickers of several rewards rise one after another from where `place` is, a little beside each other. The sequence
// ends with the last one.
Sequence FloatRewards(SceneObject& place, const std::vector<RewardData>& rewards, int sortingOrder, float speed = 1);
}  // namespace game
