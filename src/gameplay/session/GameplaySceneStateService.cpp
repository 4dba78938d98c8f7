/*
 * Combines single locks into the questions that GameManager asks before it shows an offer or moves
 * the camera. Running destruction counts as a coming win only if it will take all the goals;
 * otherwise offers stay possible.
 */
#include "gameplay/session/GameplaySceneStateService.h"

#include "gameplay/goals/GoalService.h"

namespace game {
bool GameplaySceneStateService::AreLastGoalsBeingDestroyed() const {
  const bool isDestroying = LightningBoosterAnimationLock.IsLocked() || LightningBoosterItemLock.IsLocked() ||
                            SuperBallAnimationLock.IsLocked() || SuperBallLightningLock.IsLocked();
  return isDestroying && GoalService::Instance().DoesAllGoalsWillBeDestroyed();
}
bool GameplaySceneStateService::IsTimeOfferBlocked() const {
  return TimeEgoPreventionLock.IsLocked() || AreLastGoalsBeingDestroyed();
}
bool GameplaySceneStateService::IsUiViewUpdateLocked() const {
  return ThrowingSuperBallToBoard.IsLocked() || GameTutorialActive.IsLocked() || EgoSpaceLock.IsLocked();
}
}  // namespace game
