#pragma once
#include <span>
#include <string>

#include "player/RewardData.h"

namespace engine {
class SceneObject;
}

namespace game {
class ActionButton;

// Balloons above the road of the season pass, at what the player has touched.
class RivetPassTooltip {
 public:
  static void ShowText(ActionButton& touched, engine::SceneObject& parent, const std::string& term);
  static void ShowRewards(ActionButton& touched, engine::SceneObject& parent, std::span<const RewardData> rewards);
};
}  // namespace game
