#include "gameplay/boosters/UndoBoosterButton.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/session/LevelDependencies.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(UndoBoosterButton);

int UndoBoosterButton::GetEnabledLevel() const {
  return LevelDependencies::UndoBoosterUnlock;
}
bool UndoBoosterButton::ReadyToUse() const {
  return !GameplaySceneStateService::Instance().UndoBoosterLock.IsLocked();
}
bool UndoBoosterButton::IsBoosterUsable() const {
  return GameplayBoosterButton::IsBoosterUsable() && MatchService::Instance().GetUsableMatchItemCount() > 0;
}

void UndoBoosterButton::UseBooster() {
  GameplayBoosterButton::UseBooster();
  _boosterUsedCallback();
  auto& tray = MatchService::Instance();
  auto& panel = GameplayUIService::Instance().BottomPanel();
  panel.StopLastSpaceWarning();
  const auto [slot, item] = tray.GetLastMatchItemAndIndexToUndo();
  if (!item) return;
  GameplayAnalyticsService::Instance().RegisterBoosterHitItemId(BoosterUseType::InGame, InventoryType::UndoBooster,
                                                                item->ItemType());
  _booster = GameplaySceneStateService::Instance().UndoBoosterLock.Hold();
  const float speed = GameplaySpeedService::Instance().UndoBoosterSpeedMultiplier();
  PlayUseAnimation(speed);
  ItemContainer& cell = panel.Cell(slot);
  cell.PlayUndoBoosterSequence(0, 0);
  ParticleService::Instance().Burst(UndoParticlePath, cell.Object().Position() + Vec3(0, 0.57f, 0.36f));
  item->ClearItemContainer();
  item->Object().SetActive(false);
  tray.RepositionMatchItems(true);
  After(0.265f / speed, {item, [this, item] { Throw(*item); }});
}

void UndoBoosterButton::Throw(MatchItem& item) {
  const auto& speeds = GameplaySpeedService::Instance();
  _particle->Play();
  item.Object().SetActive(true);
  item.Object().SetPosition(Object().Position());
  GameplayPhysicsService::Instance().StartPhysics();
  item.ThrowToBoard({.X = 2,
                     .Y = 1.05f,
                     .Z = 2.15f * speeds.UndoBoosterThrowSpeedMultiplier(),
                     .FallSpeed = speeds.UndoBoosterFallSpeedMultiplier()});
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Undo);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceUndoBooster());
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, DecreaseForceOverTime(&item.Body()));
  _booster.Release();
}

// The thrown item slows down a little more with each frame of its first second.
Routine UndoBoosterButton::DecreaseForceOverTime(Ref<RigidBody> body) {
  for (float elapsed = 0; body && elapsed < 1; elapsed += Clock::Instance().FrameTime()) {
    body->SetLinearDamping(body->LinearDamping() + 0.045f);
    co_await NextFrame();
  }
  if (body) body->SetLinearDamping(0);
}

// A wave runs along the empty tray.
void UndoBoosterButton::OnBoosterCantBeUsed() {
  if (!IsUnlocked() || MatchService::Instance().GetUsableMatchItemCount() > 0) return;
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Undo_Fail);
  const auto& panel = GameplayUIService::Instance().BottomPanel();
  for (int i = 0; i < MatchService::MaxMatchItemCount; ++i)
    panel.Cell(i).PlayUndoBoosterSequence(Frames(float(2 * i)), 0.3f);
}

void UndoBoosterButton::TryPlayUndoRecommendation(float duration, Callback<> boosterUsed, Callback<> finished) {
  if (!IsUnlocked()) return;
  _recommendationSceneObject->SetActive(true);
  _boosterUsedCallback = std::move(boosterUsed);
  _recommendationTask.Destroy();
  _recommendationTask = ScopeManager::Instance().CreateTask(
      ServiceScopeType::GameplayScope, WaitAndInvoke({this, [this] { StopUndoRecommendation(); }}, duration),
      {.OnCompleted = std::move(finished)});
}
void UndoBoosterButton::StopUndoRecommendation() {
  _recommendationSceneObject->SetActive(false);
}

void UndoBoosterButton::Reset() {
  GameplayBoosterButton::Reset();
  _recommendationTask.Destroy();
  StopUndoRecommendation();
}
}  // namespace game
