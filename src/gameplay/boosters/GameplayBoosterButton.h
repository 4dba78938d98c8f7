#pragma once
#include "engine/animation/Animator.h"
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/tasks/Task.h"
#include "player/InventoryType.h"
#include "ui/interactables/ActionButton.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// A booster that the player can use in a level, with how many are left. The kinds differ in what they do.
class GameplayBoosterButton : public Component {
 public:
  void Initialize(InventoryType boosterType);
  InventoryType BoosterType() const { return _boosterType; }
  // The player's stock may have changed.
  void UpdateCount();
  // Before the level is tried again. Its tasks and holds have ended with the last try, and the things that it moved go
  // with the board; what moves and shines on the screen ends here.
  virtual void Reset();

  // A lesson has the player use it once for nothing; `onUse` hears of it.
  void UpdateVisualsForTutorial();
  void AssignTutorialAction(Callback<> onUse);

 protected:
  virtual int GetEnabledLevel() const = 0;
  // Its last use is over.
  virtual bool ReadyToUse() const = 0;
  virtual bool IsBoosterUsable() const;
  virtual void UseBooster();
  virtual void OnBoosterCantBeUsed() {}

  bool IsUnlocked() const { return _isUnlocked; }
  // The booster leaves its button to do its work, and comes back.
  void PlayUseAnimation(float speed);
  // After so many seconds of the level.
  Task After(float seconds, Callback<> action);

 private:
  void TryUseBooster();
  void SetTutorialLook(bool isOn);

  Ref<ActionButton> _actionButton;
  Ref<TextRenderer> _infoText, _unlockLevelText;
  Ref<SceneObject> _countContainer, _emptyContainer, _lockContainer, _freeContainer;
  Ref<Animator> _animator;
  InventoryType _boosterType{};
  bool _isUnlocked = false;
  FIELDS(Component, _actionButton, _infoText, _unlockLevelText, _countContainer, _emptyContainer, _lockContainer,
         _freeContainer, _animator)
};
}  // namespace game
