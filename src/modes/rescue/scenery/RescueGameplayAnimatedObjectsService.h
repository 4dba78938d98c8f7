#pragma once
#include <memory>

#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/scenery/RescueCharacterStrategy.h"
#include "modes/rescue/scenery/RescueDanger.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
// Stars circle around the captive's head, and the picture closes on his puzzled face.
class RescueGameplayFailToonEffectController : public Component {
 public:
  void Play();
  // Stops the animation, and makes the dark around the captive a little transparent.
  void FadeOutIris();
  engine::Animator& Animator() const;

 private:
  Ref<engine::Animator> _animator;
  Ref<SpriteRenderer> _irisRenderer;
  FIELDS(Component, _animator, _irisRenderer)
};

// All that moves in a rescue level beside the pile: the captive with his wall, what threatens him, and how his story
// ends. Each try at the level has its own.
class RescueGameplayAnimatedObjectsService final
    : public Service<RescueGameplayAnimatedObjectsService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  void Initialize(const RescueLevelLayoutData& layout, const RescueLevelData& level);

  void PhysicsTick();  // with each step of physics
  void LateTick();     // after each frame's other updates
  // Both call `onCompleted` when the dialog may open: at once if the level has no captive.
  void PlayWinAnimation(Callback<> onCompleted);
  void PlayLoseAnimation(Callback<> onCompleted);
  void OnLevelLost();

  // Whether the wall has come that far along its path.
  bool DidWallReachAt(float targetT) const { return targetT >= (_character ? _character->WallT() : 1); }

 private:
  void SetSpeed(float speed);
  Routine PlayWin(Callback<> onCompleted);
  Routine PlayLose(Callback<> onCompleted);

  std::unique_ptr<RescueCharacterStrategy> _character;
  std::unique_ptr<RescueDangerStrategy> _danger;
  Ref<RescueGameplayFailToonEffectController> _failToonEffect;
  Subscription _pauseStateUpdated;
};
}  // namespace game
