#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ItemContainer;

// The panel below the board: the tray and the boosters.
class GameplayBottomPanel : public Component {
 public:
  void Initialize();
  void OnLevelStart();
  void Reset();

  // From left to right.
  ItemContainer& Cell(int index) const;
  ItemContainer& FindClosestItemContainer(float x) const;
  void UpdateItemContainerShadows(bool smoothUpdate);
  // Marks the one free cell that is left.
  void PlayLastSpaceWarning();
  void StopLastSpaceWarning();
  // Sweeps everything out of the tray, back onto the board.
  void ClearBottomPanel(float speedMultiplier);

 private:
  std::vector<Ref<ItemContainer>> _itemContainers;
  FIELDS(Component, _itemContainers)
};
}  // namespace game
