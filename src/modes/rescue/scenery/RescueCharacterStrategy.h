#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Routines.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace engine {
class Animator;
}

namespace game {
// The captive, in the template of his layout's wall.
class RescueGameplayCharacterController : public Component {
 public:
  engine::Animator& Animator() const;
  // Around it his failure is shown.
  SceneObject& ToonEffectPivot() const { return *_toonEffectPivot; }

 private:
  Ref<engine::Animator> _animator;
  Ref<SceneObject> _toonEffectPivot;
  FIELDS(Component, _animator, _toonEffectPivot)
};

// When things happen at the end of a level, in seconds after its animation has begun.
struct RescueEndingTimes {
  float DoorOpens, WinCompletes;
  float FailToonStarts, IrisStarts, LossCompletes;
};

// How the captive of one layout behaves, and how far his wall has come.
class RescueCharacterStrategy {
 public:
  // Null for a layout whose captive nobody knows.
  static std::unique_ptr<RescueCharacterStrategy> Create(RescueLevelLayoutType type,
                                                         RescueGameplayCharacterController& character);
  virtual ~RescueCharacterStrategy() = default;

  // Where on its path the wall stands, from 1 towards 0.
  virtual float WallT() const = 0;
  // Whether he moves the wall while the level is played.
  virtual bool DrivesWallProgress() const = 0;
  virtual void PhysicsTick(bool /*isWinning*/) {}
  virtual void LateTick(bool /*isWinning*/) {}
  // His last scene waits while he cannot begin it.
  virtual bool CanPlayLoseAnimation() const { return true; }

  virtual RescueEndingTimes Times() const = 0;
  virtual std::string WinTrigger() const { return "Win"; }
  RescueGameplayCharacterController& Character() const { return *_character; }

 protected:
  explicit RescueCharacterStrategy(RescueGameplayCharacterController& character) : _character(&character) {}

 private:
  const Ref<RescueGameplayCharacterController> _character;
};
}  // namespace game
