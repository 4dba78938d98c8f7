// Fills the example page of reward tooltips, as ./play --headless --show Kit/RewardTooltips draws it.
#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/RewardTooltip.h"

namespace game {
namespace {
// Tells the first things of a large chest.
class RewardTooltipExample final : public Component {
 public:
  void Started() override {
    using enum InventoryType;
    const std::vector<RewardData> all{{Coin, 500},           {MagnetBooster, 2}, {UnlimitedLife, 3600},
                                      {LightningBooster, 1}, {UndoBooster, 3},   {FreezeBooster, 1},
                                      {ShuffleBooster, 2}};
    RewardTooltip::InitializeRewardTooltip(
        {.Parent = Object().Parent(), .TargetPoint = Object().Position(), .ArrowPointOffset = {0, 0.6f}},
        std::span(all).first(size_t(_count)), _text);
  }

 private:
  int _count = 1;
  std::string _text;
  FIELDS(Component, _count, _text)
};
COMPONENT(RewardTooltipExample);
}  // namespace
}  // namespace game
