#include "gameplay/session/GameplaySceneStateService.h"

#include "gameplay/goals/GoalService.h"

namespace game {
bool GameplaySceneStateService::IsTimeOfferBlocked() const {
  if (TimeEgoPreventionLock.IsLocked()) return true;
  const bool isDestroying = LightningBoosterAnimationLock.IsLocked() || LightningBoosterItemLock.IsLocked() ||
                            SuperBallAnimationLock.IsLocked() || SuperBallLightningLock.IsLocked();
  return isDestroying && GoalService::Instance().DoesAllGoalsWillBeDestroyed();
}
bool GameplaySceneStateService::IsUiViewUpdateLocked() const {
  return ThrowingSuperBallToBoard.IsLocked() || GameTutorialActive.IsLocked() || EgoSpaceLock.IsLocked();
}
}  // namespace game
