#pragma once
#include <string>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
}

namespace game {
// While the player has a super ball, sparks run over the play button: one or two at a time, and never twice in the same
// place.
class PlayButtonSuperBallAnimatorController final : public Component {
 public:
  void Created() override;
  void Enabled() override { Reset(); }  // the animation begins anew
  // Shows the sparks after `delay` seconds.
  void Show(float delay);
  // `isActive`: double keys show a badge, for which the sparks leave room.
  void SetKeyChallengeLayersActive(bool isActive);

  // Called by the animation: a round begins, a spark has gone.
  void OnEnterAnimationClipStart();
  void OnElectricAnimationClipEnd(int layerIndex);

 private:
  void Reset();

  Ref<SceneObject> _electricity;  // all that is seen
  Ref<Animator> _animator;
  Subscription _dataChanged;
  std::vector<std::string> _layers;
  std::vector<int> _lastPlayed;
  int _playing = 0;
  Tween _appearing;
  FIELDS(Component, _electricity, _animator)
};
}  // namespace game
