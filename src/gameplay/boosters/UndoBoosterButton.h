#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/GameplayBoosterButton.h"

namespace engine {
class RigidBody;
}

namespace game {
class MatchItem;

// Throws the last item of the tray back onto the board.
class UndoBoosterButton final : public GameplayBoosterButton {
 public:
  void Reset() override;

  // Makes the button shine for `duration` seconds, because undo would help now. `boosterUsed` is called when the player
  // uses it, `finished` when the time is over.
  void TryPlayUndoRecommendation(float duration, Callback<> boosterUsed, Callback<> finished);
  void StopUndoRecommendation();

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  bool IsBoosterUsable() const override;
  void UseBooster() override;
  void OnBoosterCantBeUsed() override;

 private:
  void Throw(MatchItem& item);
  static Routine DecreaseForceOverTime(Ref<RigidBody> body);

  Ref<ParticleSystem> _particle;
  Ref<SceneObject> _recommendationSceneObject;
  Task _recommendationTask;
  Callback<> _boosterUsedCallback;
  LockHold _booster;
  FIELDS(GameplayBoosterButton, _particle, _recommendationSceneObject)
};
}  // namespace game
