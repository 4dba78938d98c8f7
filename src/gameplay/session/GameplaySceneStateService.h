#pragma once
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// What is under way in a level. Animations hold these locks, so that nothing is decided while things still move.
class GameplaySceneStateService final : public Service<GameplaySceneStateService, ServiceScopeType::LevelSessionScope> {
 public:
  LockCounter Pause{"Pause Counter"};
  LockCounter GoalComplete{"Goal Complete Counter"};
  LockCounter ItemRepositioning{"Item Repositioning Counter"};  // one hold per item that moves to or within the tray
  LockCounter MagnetAnimationLock{"Magnet Animation Counter"};
  LockCounter MagnetBoosterLock{"Magnet Booster Counter"};
  LockCounter UndoBoosterLock{"Undo Booster Counter"};
  LockCounter ShuffleBoosterLock{"Shuffle Booster Counter"};
  LockCounter FreezeBoosterLock{"Freeze Booster Counter"};
  LockCounter EgoSpaceLock{"Ego Space Counter"};                     // a bought offer clears the tray
  LockCounter TimeEgoPreventionLock{"Time Ego Prevention Counter"};  // time is about to be added
  LockCounter LightningBoosterAnimationLock{"Lightning Booster Animation Counter"};
  LockCounter LightningBoosterItemLock{"Lightning Booster Item Counter"};
  LockCounter LightningBoosterRocketLock{"Lightning Booster Rocket Counter"};
  LockCounter SuperBallAnimationLock{"Super Ball Animation Counter"};
  LockCounter SuperBallLightningLock{"Super Ball Lightning Counter"};
  LockCounter ThrowingSuperBallToBoard{"Throwing Super Ball To Board Counter"};
  LockCounter GameTutorialActive{"Game Tutorial Active Counter"};

  // The last goal items are being destroyed; once they are gone, the level is won.
  bool AreLastGoalsBeingDestroyed() const;
  // Time is being added, or the level is about to be won.
  bool IsTimeOfferBlocked() const;
  bool IsUiViewUpdateLocked() const;
  bool IsSuperBallChargeReduceLocked() const { return MagnetAnimationLock.IsLocked(); }
};
}  // namespace game
