#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"

namespace engine {
class Animator;
class SpriteRenderer;
}  // namespace engine

namespace game {
class EGOClockBoosterItem;
class MegaClockBoosterItem;
class MegaLightningBoosterItem;

// The stage above the board. Boosters that the player has brought along, and the time that he has bought, appear there
// before they act. The level waits meanwhile.
class GameplayPrelevelBoosterService final
    : public ComponentService<GameplayPrelevelBoosterService, ServiceScopeType::GameplayScope> {
 public:
  void Destroy() override { _fadeSequence.Kill(); }

  void PlayPrelevelBoosters(bool useLightningBooster, bool useTimeBooster);
  // Also true while rockets still fly.
  bool IsPreLevelBoosterAnimationPlaying() const;
  // True while the lightning booster was paid for but has not struck yet.
  bool IsLightningComing() const { return _isLightningComing && _prelevelBoosterTask.IsRunning(); }
  void PlayEGOClockBooster(int extraTime, float speedMultiplier);

  // How far behind a thing on the stage the top of the heap lies.
  float GetBoosterObjectSpawnOffsetY() const;

  // Call when a try at the level has ended, and its tasks with it. Clears the stage.
  void ResetService();

 private:
  Routine PlayBoosters(bool lightning, bool time);
  Routine PlayClock(int extraTime, float speed);
  void PlayFadeSequence(float target);

  Ref<MegaLightningBoosterItem> _megaLightningBoosterItem;
  Ref<MegaClockBoosterItem> _megaClockBoosterItem;
  Ref<EGOClockBoosterItem> _egoClockBoosterItem;
  Ref<SceneObject> _boosterContainer;
  Ref<Animator> _animator;
  Ref<SpriteRenderer> _fadeEffect;
  Sequence _fadeSequence;
  Task _prelevelBoosterTask, _egoTimeBoosterTask;
  bool _isLightningComing = false;
  FIELDS(Component, _megaLightningBoosterItem, _megaClockBoosterItem, _egoClockBoosterItem, _boosterContainer,
         _animator, _fadeEffect)
};
}  // namespace game
