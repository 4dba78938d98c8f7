#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// How fast things go in a level, in shares of the usual speed.
struct GameplaySpeedData {
  float MoveToHolder = 1, RepositionInHolder = 1, CollectibleCollect = 1, ItemMatch = 1;
  float MagnetBooster = 1, UndoBooster = 1, UndoBoosterThrow = 1;
  float UndoBoosterFall = 0;  // what a thrown item falls faster; 0 is the plain fall
  float ShuffleBooster = 1, FreezeBooster = 1, LightningBooster = 1, TimeBooster = 1;
  float SpaceEGO = 1, TimeEGO = 1;
};

class GameplaySpeedService final : public Service<GameplaySpeedService, ServiceScopeType::GameplayScope> {
 public:
  // They hold for the whole scene.
  void Initialize() {
    _speeds = {};  // PENDING(abtest): the record of GameplaySpeedAbService
  }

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
  float TimeBoosterSpeedMultiplier() const { return _speeds.TimeBooster; }
  float SpaceEGOSpeedMultiplier() const { return _speeds.SpaceEGO; }
  float TimeEGOSpeedMultiplier() const { return _speeds.TimeEGO; }

 private:
  GameplaySpeedData _speeds;
};
}  // namespace game
