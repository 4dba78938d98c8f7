/*
 * Turns a layout's win setting into an object that can be asked whether the level is won. The wall
 * and rock conditions look at the scenery or the pile afresh at each question, while
 * ItemPercentage counts matched things through OnMatchCompleted. The factory hands the same
 * TargetT to whichever it makes: a position for the first two, a share of the things for the last.
 */
#include "modes/rescue/play/RescueWinCondition.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <algorithm>

#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/pile/RescueMatchItemCatalog.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "modes/rescue/scenery/RescueGameplayAnimatedObjectsService.h"

namespace game {
namespace {
class WallProgress final : public IRescueLevelWinCondition {
 public:
  explicit WallProgress(float targetT) : _targetT(targetT) {}
  bool IsSatisfied() const override {
    return RescueGameplayAnimatedObjectsService::Instance().DidWallReachAt(_targetT);
  }

 private:
  const float _targetT;
};

// The last rock has slid down that far.
class RockProgress final : public IRescueLevelWinCondition {
 public:
  explicit RockProgress(float targetT) : _targetT(targetT) {}
  // The value falls as the rock slides down, so the target is reached from above: for a target of
  // 0.4, 0.5 is not enough and 0.4 is.
  bool IsSatisfied() const override { return RescueGameplayAreaService::Instance().GetBackmostRockT() <= _targetT; }

 private:
  const float _targetT;
};

class ItemPercentage final : public RoutineOwner, public IRescueLevelWinCondition {
 public:
  // Counting begins with this subscription, so the condition has to be made in the try's own
  // session and before the first match.
  ItemPercentage(float share, int itemCount) : _share(share), _itemCount(itemCount) {
    _matched = RescueMatchService::Instance().OnMatchCompleted.Subscribe(
        {this, [this](const std::vector<RescueLevelMatchItem*>& items) { _matchedCount += int(items.size()); }});
  }
  // Of 30 things with a share of 0.5, 15 are needed, which is five matches. A count below one is
  // met at once, which also avoids a division by zero.
  bool IsSatisfied() const override { return _itemCount < 1 || float(_matchedCount) / float(_itemCount) >= _share; }

 private:
  const float _share;
  const int _itemCount;
  int _matchedCount = 0;
  Subscription _matched;
};
}  // namespace

std::unique_ptr<IRescueLevelWinCondition> RescueLevelWinConditionFactory::Create(const RescueLevelLayoutData& layout,
                                                                                 const RescueLevelData& level) {
  const float target = layout.WinConfig.TargetT;
  if (layout.WinConfig.Type == RescueLevelWinConditionType::WallProgress) return std::make_unique<WallProgress>(target);
  if (layout.WinConfig.Type == RescueLevelWinConditionType::RockProgress) return std::make_unique<RockProgress>(target);
  // Counts all things in the pile, and all that spawners will throw in.
  int items = 0;
  for (const auto& [type, count] : RescueLevelLayoutBuilder::Instance().InitialItemCounts()) items += count;
  // Things to spawn count only if the layout has spawners; otherwise they would raise the total
  // without ever appearing from one.
  if (!layout.SpawnConfig.ItemSpawners.empty())
    for (const auto& [data, count] :
         RescueMatchItemCatalog::Instance().ResolveItems(level, RescueMatchItemCatalog::Entries::ItemsToSpawn))
      items += count;
  return std::make_unique<ItemPercentage>(target, items);
}
}  // namespace game
