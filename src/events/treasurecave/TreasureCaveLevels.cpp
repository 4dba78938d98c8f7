#include "events/treasurecave/TreasureCaveLevels.h"

#include "foundation/logging/LogManager.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelModifierService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
bool TreasureCaveLevels::CanModifyLevel(const TreasureCaveData& event) {
  return event.ItemChangeType() == TreasureCaveItemChangeType::WelcomeBack || UserService::Instance().TryCount() == 0;
}

void TreasureCaveLevels::TryModifyCurrentLevel(const TreasureCaveData& event, int segmentIndex, int step) {
  if (step == 0 && !CanModifyLevel(event)) return;
  const auto& ratios = event.GetSegmentData(segmentIndex).ItemChangeRatios;
  if (step >= int(ratios.size()))
    return LogManager::LogWarning(LogTag::TreasureCave, "Item change ratio length {0} is smaller than current step {1}",
                                  ratios.size(), step);
  const float ratio = ratios[size_t(step)];
  if (ratio == 0) return;
  LevelModifierService::Instance().ConsumeLevelModificationData(
      InventoryService::Instance().CurrentLevel(), 0,
      ratio > 0 ? LevelModifierReason::TreasureCave0 : LevelModifierReason::TreasureCave1, 0, ratio);
  LevelDataService::Instance().OnLevelReloadRequired();
}

void TreasureCaveLevels::TryCleanLevelModification(const TreasureCaveData& event) {
  if (!CanModifyLevel(event)) return;
  if (LevelModifierService::Instance().TryDeleteLevelModification(
          InventoryService::Instance().CurrentLevel(),
          {LevelModifierReason::TreasureCave0, LevelModifierReason::TreasureCave1}))
    LevelDataService::Instance().OnLevelReloadRequired();
}
}  // namespace game
