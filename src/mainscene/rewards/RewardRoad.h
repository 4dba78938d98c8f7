#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace game {
class VerticalDefaultScrollContent;
class VerticalScrollableMaskArea;

// The list of all rewards of a road, the greatest one on top. It opens at the one that comes next.
class RewardRoad final : public Component {
 public:
  void Show(const std::vector<RewardData>& rewards, int claimedCount);
  // Scrolls from the first reward up to the greatest.
  Routine ShowWhole();

 private:
  std::string _entry, _lastEntry;  // templates with a MarathonDialogRewardEntry
  Ref<VerticalScrollableMaskArea> _area;
  Ref<VerticalDefaultScrollContent> _rows;
  std::vector<Ref<RectFrame>> _around;  // what is as tall as the road: the dialog's panel and the well
  FIELDS(Component, _entry, _lastEntry, _area, _rows, _around)
};
}  // namespace game
