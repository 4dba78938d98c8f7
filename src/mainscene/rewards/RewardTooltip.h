#pragma once
#include <span>
#include <string>

#include "player/RewardData.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
class RewardTooltip {
 public:
  // Lists what is in a chest or waits at a step, each thing once, below a line of text where there is one.
  static GenericTooltipDisplay& InitializeRewardTooltip(const TooltipRules& rules, std::span<const RewardData> rewards,
                                                        const std::string& descriptionText = {});
};
}  // namespace game
