#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class ButtonWithLoadingView;

// One chest of the bar: first it shows how many balls it needs, then a button that opens it, and then that it was
// opened.
class TeamChestRewardView final : public Component {
 public:
  enum class Look { Target, Claimable, Refused, Claimed };
  void Initialize(int chest, Callback<int> onClaim);
  // `isLoaded`: the numbers are fresh, so that the button does something.
  void Show(Look look, bool isLoaded);
  // `isByItself`: the player has not tapped, so the tooltip stays a little longer.
  void ShowRewards(bool isByItself);
  // The next chest trembles when the team is near it.
  void SetTrembling(bool trembles);
  void Destroyed() override;

 private:
  void Open();

  Ref<SceneObject> _chest, _closed, _open, _target, _claimed;
  Ref<TextRenderer> _targetText;
  Ref<ActionButton> _infoButton, _refusedButton;
  Ref<ButtonWithLoadingView> _claimButton;
  int _index = 0;
  std::optional<Look> _look;
  Sequence _opening, _trembling;
  FIELDS(Component, _chest, _closed, _open, _target, _claimed, _targetText, _infoButton, _refusedButton, _claimButton)
};

// How far the team is on its way to the chests, which stand where their targets lie.
class TeamChestProgressView final : public Component {
 public:
  // `onClaim` hears which chest the player wants to open.
  void Initialize(Callback<int> onClaim);
  void Refresh(bool isLoaded);
  // Shows what is in the last chest, without a tap.
  void ExplainLastChest() { _chests.at(size_t(_count - 1))->ShowRewards(true); }

 private:
  void Claim(int chest);

  Ref<SpriteRenderer> _fill;
  float _length = 7;  // of the full bar, from its left end
  std::vector<Ref<TeamChestRewardView>> _chests;
  int _count = 0;
  Callback<int> _onClaim;
  FIELDS(Component, _fill, _length, _chests)
};
}  // namespace game
