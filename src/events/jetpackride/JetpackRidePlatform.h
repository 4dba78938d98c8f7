#pragma once
#include <string>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class Animator;
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class InteractableObject;
class StickerRewardDisplay;

// A checkpoint of the jetpack ride, with the crate that holds its rewards.
class JetpackRidePlatform final : public Component {
 public:
  enum class ClaimState { None, NotReached, WaitingForClaim, Claimed };

  // `target` is its height in steps. Buttons are touched only inside `mask`.
  void Initialize(int index, int target, const std::vector<RewardData>& rewards, InteractableObject& mask,
                  Callback<> onClaim);
  ClaimState State() const { return _state; }
  void SetClaimState(ClaimState state, bool isAnimated);
  // The crate jumps and opens. The rewards are those that the player has got.
  Routine PlayClaimAnimation(std::vector<RewardData> rewards);
  // Shows what is in the crate. `isAutomatic`: the tooltip opens by itself, and so stays a little longer.
  void ShowRewardInfo(bool isAutomatic);
  void Destroyed() override { _button.Kill(); }

 private:
  Ref<ActionButton> _infoButton, _claimButton;
  Ref<SceneObject> _crate, _reached;
  Ref<TextRenderer> _name, _targetText;
  Ref<StickerRewardDisplay> _sticker;  // on the crate
  Ref<ParticleSystem> _claimEnableParticle, _crateExplodeParticle;
  Ref<Animator> _animator;
  std::vector<RewardData> _rewards;
  ClaimState _state = ClaimState::None;
  Tween _button;
  FIELDS(Component, _infoButton, _claimButton, _crate, _reached, _name, _targetText, _sticker, _claimEnableParticle,
         _crateExplodeParticle, _animator)
};
}  // namespace game
