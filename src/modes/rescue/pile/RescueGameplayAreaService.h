#pragma once
#include <map>
#include <vector>

#include "foundation/scopes/Service.h"
#include "modes/rescue/layout/CatmullRom.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace game {
class RescueLevelItem;
class RescueLevelMatchItem;
class RescueLevelRockItem;

// All that lies on the board of a rescue level, and the paths across it in the world.
class RescueGameplayAreaService final
    : public Service<RescueGameplayAreaService, ServiceScopeType::RescueGameplayScope> {
 public:
  // Things and rocks call these themselves.
  void Register(RescueLevelItem& item);
  void Deregister(const RescueLevelItem& item);
  // All of them, including those that are leaving. Allocates nothing, so it can be used in each step of physics.
  const std::vector<Ref<RescueLevelItem>>& Items() const { return _items; }
  // Those in play; things of one kind follow each other.
  std::vector<RescueLevelMatchItem*> GetMatchItems() const;
  std::vector<RescueLevelRockItem*> GetRockItems() const;
  // How many things of each kind are left.
  std::map<int, int> GetRemainingMatchItemCounts() const;
  // Returns all of them to their pools at once.
  void ClearBoard();

  // How far along their path the farthest rock still lies; -1 without rocks or path.
  float GetBackmostRockT() const;

  // Null if the layout has no such path.
  const CatmullRomPath* GetWorldPath(RescueLevelPathType type) const;
  void SetWorldPath(RescueLevelPathType type, CatmullRomPath path) { _worldPaths[type] = std::move(path); }

 private:
  std::vector<Ref<RescueLevelItem>> _items;
  std::map<RescueLevelPathType, CatmullRomPath> _worldPaths;
};
}  // namespace game
