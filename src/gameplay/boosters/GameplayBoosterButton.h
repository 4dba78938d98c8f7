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
// The button of a booster, with how many the player has left. Derived classes say what the booster does.
class GameplayBoosterButton : public Component {
 public:
  void Initialize(InventoryType boosterType);
  InventoryType BoosterType() const { return _boosterType; }
  // Call when the player's stock may have changed.
  void UpdateCount();
  // Call before the level is tried again. The button's tasks and holds have ended with the last try, and the items that
  // it moved go with the board; this ends its animations and particles.
  virtual void Reset();

  // For a lesson in which the player uses the booster once for free; `onUse` is called when he does.
  void UpdateVisualsForTutorial();
  void AssignTutorialAction(Callback<> onUse);

 protected:
  virtual int GetEnabledLevel() const = 0;
  // True when the last use is over.
  virtual bool ReadyToUse() const = 0;
  virtual bool IsBoosterUsable() const;
  virtual void UseBooster();
  virtual void OnBoosterCantBeUsed() {}

  bool IsUnlocked() const { return _isUnlocked; }
  // The booster leaves its button to do its work, and comes back.
  void PlayUseAnimation(float speed);
  // Calls `action` after this many seconds, unless the try at the level ends before.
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
