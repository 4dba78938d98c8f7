/*
 * Burns for a moment on the board and then sends a rocket to each of its targets.
 * PlayBoosterEffect chooses the targets and reports them as collected right away, so the count of
 * the goals runs ahead of what is seen; the rockets report the visible part when they hit. Fire
 * runs at the end of the burn, launches the rockets and removes the item. Items are pooled, so
 * OnRecycle drops the targets and the animation lock, and Initialize takes the sparks back.
 */
#include "gameplay/boosters/LightningBoosterItem.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/boosters/LightningBoosterRocket.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "levels/data/ItemTypeService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(LightningBoosterItem);

namespace {
constexpr int TargetCount = 1;
constexpr float DelayMultiplier = 0.2f, ControlOffsetMultiplier = 0.295f;
}  // namespace

int LightningBoosterItem::ItemType() const {
  return ItemTypeService::LightningBoosterItemIndex;
}

void LightningBoosterItem::Initialize() {
  BoosterMatchItem::Initialize();
  // Fire hands the sparks to the gameplay scope's object, so an item that comes out of the pool
  // again has to fetch them.
  _idleParticle->Object().SetParent(&Object(), false);
  _idleParticle->Play();
}

void LightningBoosterItem::PlayBoosterEffect() {
  _animation = GameplaySceneStateService::Instance().LightningBoosterAnimationLock.Hold();
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Rocket_Trigger);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceRocketFuse());
  const auto targets = MatchItemTargetService::Instance().GetMatchTargets(TargetCount);
  // Kept as references that can be tested, since a target may disappear during the burn.
  _targets.assign(targets.begin(), targets.end());
  GameplayAnalyticsService::Instance().RegisterBoosterUsage(BoosterUseType::InGame, InventoryType::LightningBooster);
  GameplayAnalyticsService::Instance().RegisterRocketHits(BoosterUseType::InGame, targets);
  // Without targets the item still burns and goes away, but nothing is reported as collected.
  if (!targets.empty())
    GameplayActionService::Instance().OnItemLogicallyCollected(int(targets.size()),
                                                               ItemCollectType::LightningBoosterRocket);
  // The item gets wider and lower with almost the same volume: 1.15 * 0.785 * 1.15 is about 1.04.
  Burn({.Seconds = 0.375f,
        .Squeezed = {1.15f, 0.785f, 1.15f},
        .SqueezeSeconds = 0.21f,
        .SqueezeEase = Ease::OutSine,
        .Speed = GameplaySpeedService::Instance().LightningBoosterSpeedMultiplier()},
       {this, [this] { Fire(); }});
}

void LightningBoosterItem::Fire() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  // The last sparks stay where the item was.
  _idleParticle->Object().SetParent(
      &ScopeManager::Instance().GetServiceScope(ServiceScopeType::GameplayScope)->ScopeObject());
  _idleParticle->Stop();
  // The index sets both the start and the curve: the rockets leave after 0, 0.2 and 0.4 seconds
  // with offsets of 0, 0.295 and 0.59. A target that is gone leaves its gap in the row.
  for (size_t i = 0; i < _targets.size(); ++i)
    if (_targets[i])
      LightningBoosterRocket::Create(Object().Position())
          .Initialize(*_targets[i], float(i) * DelayMultiplier, float(i) * ControlOffsetMultiplier,
                      AudioTag::Gameplay_Item_Rocket_Hit,
                      GameplaySceneStateService::Instance().LightningBoosterItemLock.Hold());
  // The item needn't wait for its rockets, as each carries its own hold on the item lock until it
  // hits.
  Remove();
}

void LightningBoosterItem::OnRecycle() {
  BoosterMatchItem::OnRecycle();
  _targets.clear();
  _animation.Release();
}
}  // namespace game
