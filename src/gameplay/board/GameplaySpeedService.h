/*
 * Takes one copy of the speed data from the A/B test service and hands out its fields, one
 * multiplier for each kind of movement or effect. The getters read only that copy, so Initialize
 * has to run before the first of them is used.
 */
#pragma once
#include "abtest/services/GameplaySpeedAbService.h"

namespace game {
// How fast things go in the open level.
class GameplaySpeedService final : public Service<GameplaySpeedService, ServiceScopeType::GameplayScope> {
 public:
  // The speeds stay the same for the whole scene.
  void Initialize() { _speeds = GameplaySpeedAbService::Instance().GameplaySpeedData(); }

  float MoveToHolderSpeedMultiplier() const { return _speeds.MoveToHolder; }
  float RepositionInHolderSpeedMultiplier() const { return _speeds.RepositionInHolder; }
  float CollectibleCollectSpeedMultiplier() const { return _speeds.CollectibleCollect; }
  float ItemMatchSpeedMultiplier() const { return _speeds.ItemMatch; }
  float MagnetBoosterSpeedMultiplier() const { return _speeds.MagnetBooster; }
  float UndoBoosterSpeedMultiplier() const { return _speeds.UndoBooster; }
  float UndoBoosterThrowSpeedMultiplier() const { return _speeds.UndoBoosterThrow; }
  float UndoBoosterFallSpeedMultiplier() const { return _speeds.UndoBoosterFall; }
  float ShuffleBoosterSpeedMultiplier() const { return _speeds.ShuffleBooster; }
  float FreezeBoosterSpeedMultiplier() const { return _speeds.FreezeBooster; }
  float LightningBoosterSpeedMultiplier() const { return _speeds.LightningBooster; }
  // ClockBoosterItem uses this as the time scale of its fuse: at 1.5, the 0.5625 seconds pass in
  // 0.375.
  float TimeBoosterSpeedMultiplier() const { return _speeds.TimeBooster; }
  float SpaceEGOSpeedMultiplier() const { return _speeds.SpaceEGO; }
  float TimeEGOSpeedMultiplier() const { return _speeds.TimeEGO; }

 private:
  // Held by value, so later changes in the test service do not reach a running level.
  GameplaySpeedData _speeds;
};
}  // namespace game
