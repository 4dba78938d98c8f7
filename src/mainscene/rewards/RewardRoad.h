#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace game {
class VerticalDefaultScrollContent;
class VerticalScrollableMaskArea;

// The list of all rewards of a road, the greatest one on top. It opens at the one that comes next.
class RewardRoad final : public Component {
 public:
  void Show(const std::vector<RewardData>& rewards, int claimedCount);
  // From the first one up to the greatest.
  Routine ShowWhole();

 private:
  std::string _entry, _lastEntry;  // templates with a MarathonDialogRewardEntry
  Ref<VerticalScrollableMaskArea> _area;
  Ref<VerticalDefaultScrollContent> _rows;
  FIELDS(Component, _entry, _lastEntry, _area, _rows)
};
}  // namespace game
