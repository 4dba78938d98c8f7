#pragma once
#include "foundation/scopes/Service.h"
#include "modes/rescue/layout/RescueLayout.h"
#include "modes/rescue/pile/RescueLevelItem.h"

namespace game {
// How slippery and how heavy things and rocks are on the level's board.
class RescueItemPhysicsMaterialService final
    : public Service<RescueItemPhysicsMaterialService, ServiceScopeType::RescueGameplayScope> {
 public:
  void Initialize(const RescueLevelItemPhysicsConfig& settings) { _settings = settings; }
  Surface2D GetSurface(RescueLevelItemClass itemClass) const {
    return (itemClass == RescueLevelItemClass::RockItem ? _settings.Rock : _settings.MatchItem).Surface();
  }
  float GetMass(RescueLevelItemClass itemClass) const {
    constexpr float minMass = 0.0001f;
    const bool isRock = itemClass == RescueLevelItemClass::RockItem;
    return std::max(isRock ? _settings.RockMass : _settings.MatchItemMass, minMass);
  }

 private:
  RescueLevelItemPhysicsConfig _settings;
};
}  // namespace game
