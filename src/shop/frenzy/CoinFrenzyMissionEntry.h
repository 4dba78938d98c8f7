#pragma once
#include "engine/scene/RectFrame.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class InteractableObject;
class StickerRewardDisplay;
class TypesetterTemplate;

// A step of the coin machine: its coins, the stars that lead to them, and a lock until the offer is bought.
class CoinFrenzyMissionEntry final : public Component {
 public:
  // `progress` is the number of all stars that the player has seen arrive. `list` clips its touches.
  void Initialize(int index, const StepRewardData& step, bool isLocked, int progress, InteractableObject& list,
                  Callback<const std::vector<RewardData>&> onClaimed);
  void Destroyed() override;
  RectFrame& Frame() const;

  Tween Fill(int from, int to);
  void Unlock(bool isAnimated);

 private:
  void ShowProgress(float progress);
  void ShowState();
  void OnClicked();
  void ShowTooltip();
  void ShakeLock();
  bool IsCompleted() const { return _progress >= _step.Target; }

  Ref<ActionButton> _button;
  Ref<TypesetterTemplate> _text, _progressText;
  Ref<SpriteRenderer> _face, _fill;
  Ref<SceneObject> _bar, _claim, _lock, _tick;
  Ref<ParticleSystem> _glitter;
  Ref<StickerRewardDisplay> _reward;
  std::shared_ptr<Sprite> _defaultFace, _claimFace;

  int _index = 0, _progress = 0;
  StepRewardData _step;
  bool _isLocked = true;
  Callback<const std::vector<RewardData>&> _onClaimed;
  Sequence _shake;
  Tween _opening;
  FIELDS(Component, _button, _text, _progressText, _face, _fill, _bar, _claim, _lock, _tick, _glitter, _reward,
         _defaultFace, _claimFace)
};
}  // namespace game
