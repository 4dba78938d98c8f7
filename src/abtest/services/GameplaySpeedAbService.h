#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// How fast things go in a level, in shares of the usual speed.
struct GameplaySpeedData {
  float MoveToHolder = 1, RepositionInHolder = 1, CollectibleCollect = 1, ItemMatch = 1;
  float MagnetBooster = 1, UndoBooster = 1, UndoBoosterThrow = 1;
  float UndoBoosterFall = 0;  // how much faster a thrown item falls; 0 is the plain fall
  float ShuffleBooster = 1, FreezeBooster = 1, LightningBooster = 1, TimeBooster = 1;
  float SpaceEGO = 1, TimeEGO = 1;
};

class GameplaySpeedAbService final : public Service<GameplaySpeedAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _data = {}; }
  const game::GameplaySpeedData& GameplaySpeedData() const { return _data; }

 private:
  game::GameplaySpeedData _data;
};
}  // namespace game
