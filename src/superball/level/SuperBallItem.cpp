/*
 * Takes the ball from the charger to the board and through its strike. PlayBoosterEffect picks the
 * targets and starts an animation, which calls back to create the thunders, set off the explosion
 * and remove the ball. Two holds tell the level what the ball is doing: _throwing until it enters
 * the board, _rising until the thunders are activated.
 */
#include "superball/level/SuperBallItem.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/physics/GameplayExplosionService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/ItemTypeService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallThunderGeneratorService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(SuperBallItem);
OPERATION(SuperBallItem, OnThundersActivated);
OPERATION(SuperBallItem, OnSuperBoosterDestroyed);
OPERATION(SuperBallItem, OnSuperBoosterAnimationEnd);

int SuperBallItem::ItemType() const {
  return _isForLesson ? ItemTypeService::SuperBallTutorialItemIndex : ItemTypeService::SuperBallItemIndex;
}

void SuperBallItem::Initialize() {
  BoosterMatchItem::Initialize();
  EnableShadow(true);
  Object().SetLocalScale(BoardScale);
  _animator->Play("Rest");
  _sparks->Play();
}
// Replaces the look for the board that Initialize sets, such as the shadow and the scale of 1.1,
// so it has to run after it.
void SuperBallItem::WaitInCharger(SceneObject& charger) {
  Enable(false);
  EnableShadow(false);
  _sparks->Clear();
  Object().SetParent(&charger, false);
  Object().SetLocalPosition({0.07f, -0.01f, -0.5f});
  Object().SetLocalRotation(Quat(1, 0, 0, 0));
  Object().SetLocalScale(0.7f);
  _animator->Play("Spawn");
}

void SuperBallItem::ThrowToBoard(const BoardThrow& strength) {
  Object().SetParent(&ItemService::Instance().ItemContainer());
  _animator->Play("Rest");
  _sparks->Play();
  _isFlying = true;
  GameplayAnalyticsService::Instance().RegisterSuperBallGeneration();
  // The ball of the lesson leaves here, without sound, haptics or the _throwing hold, and with a
  // fixed throw instead of that of the base class.
  if (_isForLesson) return Throw(strength, strength.X * 0.3f, Vec3(80));
  AudioService::Instance().Play(AudioTag::Super_Ball_Throw);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  _throwing = GameplaySceneStateService::Instance().ThrowingSuperBallToBoard.Hold();
  BoosterMatchItem::ThrowToBoard(strength);
}
// The hold ends at once, but the ball counts as flying for another 0.1 seconds. Further calls
// during that time do not restart the wait.
void SuperBallItem::SetBoardCollisionOnBoardEnter() {
  _throwing.Release();
  if (_collisionTask.IsRunning()) return;
  const auto landed = [this] {
    _isFlying = false;
    BoosterMatchItem::SetBoardCollisionOnBoardEnter();
  };
  _collisionTask =
      ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, WaitAndInvoke({this, landed}, 0.1f));
}

void SuperBallItem::PlayBoosterEffect() {
  // Taken before anything else, so the level knows of the strike from the tap on.
  _rising = GameplaySceneStateService::Instance().SuperBallAnimationLock.Hold();
  const auto targets =
      MatchItemTargetService::Instance().GetMatchTargets(SuperBallService::Instance().SuperPowerRocket());
  _targets.assign(targets.begin(), targets.end());
  // The targets are reported as collected now, before the thunders for them exist.
  if (!targets.empty())
    GameplayActionService::Instance().OnItemLogicallyCollected(int(targets.size()), ItemCollectType::SuperBall);
  std::vector<int> struckTypes;  // one for each three of a kind
  // Takes the first of each group, which relies on things of a kind lying together: six targets of
  // kinds A, A, A, B, B, B give A and B.
  for (size_t i = 0; i < targets.size(); i += MatchService::MatchSize) struckTypes.push_back(targets[i]->ItemType());
  GameplayAnalyticsService::Instance().RegisterSuperBallUsage(std::move(struckTypes));

  // The direction from the world's origin to the camera, not from the ball. The ball rises 5 units
  // along it.
  const Vec3 towardsCamera = Normalized(CameraService::Instance().Camera().Object().Position());
  _rise.Kill();
  _rise = Sequence::Create(this)
              .Append(Tween::MoveTo(Object(), Object().Position() + towardsCamera * 5.f, 0.5f))
              .Join(Tween::TurnTo(Object(), FromEuler({90, 0, 0}), 0.5f));
  AudioService::Instance().Play(AudioTag::Super_Ball_Explosion_Animation);
  _animator->Play("Play");
}

void SuperBallItem::OnThundersActivated() {
  // Thunders come before the release, so that their lock takes over without a gap. Without targets
  // the hold is released all the same.
  if (!_targets.empty()) SuperBallThunderGeneratorService::Instance().CreateThunders(_targets);
  _rising.Release();  // the thunders hold SuperBallLightningLock
}
void SuperBallItem::OnSuperBoosterDestroyed() {
  constexpr float radius = 1.25f, strength = 1.75f;
  // Uses the ball's present position, to which the rise has moved it, not the place where it was
  // tapped.
  GameplayExplosionService::Instance().CreateExplosion(Object().Position(), radius, strength);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
}

// A ball can be recycled in flight or in the middle of its strike. Holds that were kept would go
// on locking the level, and a landing task left running would act on a ball that is no longer in
// play.
void SuperBallItem::OnRecycle() {
  BoosterMatchItem::OnRecycle();
  _targets.clear();
  _rise.Kill();
  _throwing.Release();
  _rising.Release();
  _collisionTask.Destroy();
  _isFlying = false;
  _sparks->Clear();
}
}  // namespace game
