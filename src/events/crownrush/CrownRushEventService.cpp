#include "events/crownrush/CrownRushEventService.h"

#include "events/SetupEvents.h"
#include "levels/session/LevelDependencies.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryUserTypeHelper.h"

namespace game {
static const Listed<LiveEvent> Event{{LiveEvent::Place::CrownRush, InitializeService<CrownRushEventService>}};

int CrownRushEventService::UnlockLevel() const {
  return LevelDependencies::CrownRush;
}

int CrownRushEventService::CurrentStage() {
  if (!IsLevelRequirementHasPassed()) return 0;
  const int stage = std::max(InventoryUserTypeHelper::Instance().CrownRushStage(), _stageInLevel);
  if (stage > MaxStage) ForceSetStage(MaxStage);
  return std::min(stage, MaxStage);
}
void CrownRushEventService::ForceSetStage(int stage) {
  InventoryUserTypeHelper::Instance().SetCrownRushStage(stage);
}

// A stage that is still at risk here belongs to a level from which the server has called the player home: he has not
// lost it.
void CrownRushEventService::OnMainSceneInitialize() {
  if (_stageInLevel > 0) ForceSetStage(CurrentStage());
  _stageInLevel = 0;
}
void CrownRushEventService::OnLevelStart() {
  if (!IsLevelRequirementHasPassed()) return;
  _stageInLevel = std::min(InventoryUserTypeHelper::Instance().CrownRushStage(), MaxStage);
  GameplayCacheService::Instance().ChiefsToolStage = _stageInLevel;
  ForceSetStage(0);
}
void CrownRushEventService::OnLevelResume() {
  if (IsLevelRequirementHasPassed()) _stageInLevel = GameplayCacheService::Instance().ChiefsToolStage;
}
// The win that opens the event already counts. A stage that the player was given during the level stays.
void CrownRushEventService::OnLevelWon(int) {
  if (!IsLevelRequirementHasPassed()) return;
  ForceSetStage(std::min(CurrentStage() + 1, MaxStage));
  _stageInLevel = 0;
}
void CrownRushEventService::OnTimeHack() {
  ForceSetStage(0);
  _stageInLevel = 0;
}
}  // namespace game
