#include "gameplay/boosters/ShuffleBoosterButton.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/items/ItemLayers.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "levels/session/LevelDependencies.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(ShuffleBoosterButton);

namespace {
constexpr float ThrowTime = 0.4f, PassThroughEnd = 1.2f;
// Items pass through each other for as long as this lives.
class PassThrough {
 public:
  PassThrough() { LetItemsPass(true); }
  PassThrough(const PassThrough&) = delete;
  ~PassThrough() {
    if (Physics::Find()) LetItemsPass(false);
  }

 private:
  static void LetItemsPass(bool pass) { Physics::Instance().IgnoreLayers(BoardItemLayer, BoardItemLayer, pass); }
};
}  // namespace

int ShuffleBoosterButton::GetEnabledLevel() const {
  return LevelDependencies::ShuffleBoosterUnlock;
}
bool ShuffleBoosterButton::ReadyToUse() const {
  return !GameplaySceneStateService::Instance().ShuffleBoosterLock.IsLocked();
}

void ShuffleBoosterButton::UseBooster() {
  GameplayBoosterButton::UseBooster();
  _booster = GameplaySceneStateService::Instance().ShuffleBoosterLock.Hold();
  const float speed = GameplaySpeedService::Instance().ShuffleBoosterSpeedMultiplier();
  PlayUseAnimation(speed);
  ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, Shuffle(speed));
  After(0.33333334f / speed, {this, [this] { _windParticle->Play(); }});
  After(0.90833336f / speed, {this, [this] { _windParticle->Stop(); }});
}

Routine ShuffleBoosterButton::Shuffle(float speed) {
  const float wait = ThrowTime / speed;
  co_await Seconds(wait);
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Shuffle);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShuffleBooster());
  GameplayPhysicsService::Instance().StartPhysics();
  {
    const PassThrough passThrough;
    for (BaseItem* item : GameplayBoardService::Instance().GetAllItems()) item->ThrowToAir();
    co_await Seconds(std::max(PassThroughEnd - wait, 0.4f));
  }
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
  _booster.Release();
}

void ShuffleBoosterButton::Reset() {
  GameplayBoosterButton::Reset();
  _windParticle->Clear();
}
}  // namespace game
