#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class ActionButton;
class RecolorController;
class TypesetterTemplate;

// A stage in the dialog: its chest, and a button that selects the stage or claims the chest.
class MissionStageView final : public Component {
 public:
  void Initialize(int stage, std::vector<RewardData> rewards, Callback<> onClick);
  void Destroyed() override {
    _jump.Kill();
    _beckoning.Kill();
  }

  struct State {
    bool IsSelected = false, IsClaimable = false, IsClaimed = false;
  };
  void SetState(const State& state);
  const State& GetState() const { return _state; }
  // The chest opens, and its rewards hop out.
  void PlayClaim();
  // The chest bounces, as when the machine's chest has landed on it.
  void PlayDrop();
  // Shows what is in the chest.
  void ShowTooltip();
  SceneObject& Chest() const { return *_chest; }
  ActionButton& StageButton() const;

 private:
  void Beckon();
  void OnChestClicked();

  Ref<ActionButton> _stageButton, _chestButton;
  Ref<RecolorController> _stageColours;  // selected, another one, to be claimed
  Ref<TypesetterTemplate> _text;
  Ref<SceneObject> _chest, _closed, _open, _tick;
  Ref<ParticleSystem> _burst;
  std::vector<RewardData> _rewards;
  int _stage = 0;
  State _state;
  Sequence _jump, _beckoning;
  FIELDS(Component, _stageButton, _chestButton, _stageColours, _text, _chest, _closed, _open, _tick, _burst)
};
}  // namespace game
