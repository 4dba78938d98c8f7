#pragma once
#include <span>
#include <string>

#include "player/RewardData.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
class RewardTooltip {
 public:
  // Lists the rewards of a chest or step, each type once, below a line of text if there is one.
  static GenericTooltipDisplay& InitializeRewardTooltip(const TooltipRules& rules, std::span<const RewardData> rewards,
                                                        const std::string& descriptionText = {});
};
}  // namespace game
