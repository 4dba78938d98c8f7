#include "gameplay/boosters/StageBoosterItems.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/boosters/LightningBoosterRocket.h"
#include "gameplay/boosters/TimeTrails.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MegaLightningBoosterItem);
COMPONENT(MegaClockBoosterItem);
COMPONENT(EGOClockBoosterItem);

namespace {
constexpr int LightningTargetCount = 3;
constexpr float DelayMultiplier = 0.065f, ControlOffsetMultiplier = 0.125f;

// Returns the place on the heap that lies behind the item for the player.
Vec3 Burst(const SceneObject& item) {
  const Vec3 away = item.Forward();
  ParticleService::Instance().Burst(ExplodeParticlePath, item.Position() - away * 0.25f);
  return item.Position() + away * GameplayPrelevelBoosterService::Instance().GetBoosterObjectSpawnOffsetY();
}
}  // namespace

void MegaLightningBoosterItem::PlayBoosterEffect() {
  const auto targets = MatchItemTargetService::Instance().GetMatchTargets(LightningTargetCount);
  GameplayAnalyticsService::Instance().RegisterRocketHits(BoosterUseType::PreLevel, targets);
  if (!targets.empty())
    GameplayActionService::Instance().OnItemLogicallyCollected(int(targets.size()),
                                                               ItemCollectType::LightningBoosterRocket);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  const Vec3 start = Burst(Object());
  for (size_t i = 0; i < targets.size(); ++i)
    LightningBoosterRocket::Create(start).Initialize(*targets[i], float(i) * DelayMultiplier,
                                                     float(i) * ControlOffsetMultiplier * (i % 2 == 0 ? 0.5f : 1),
                                                     AudioTag::Prelevel_Item_Rocket_Hit);
}

void MegaClockBoosterItem::PlayBoosterEffect() {
  TimeTrails::Fly(TimeTrails::Source::Stage, Burst(Object()), ExtraTime, 1);
}

void EGOClockBoosterItem::PlayAnimation(float speedMultiplier) {
  _animator->SetSpeed(speedMultiplier);
  _animator->Play("Play");
  _animator->Advance(0);  // the object was just switched on and is drawn in this frame
}
void EGOClockBoosterItem::PlayBoosterEffect(int extraTime, float speedMultiplier) {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
  TimeTrails::Fly(TimeTrails::Source::Offer, Burst(Object()), extraTime, speedMultiplier);
}
}  // namespace game
