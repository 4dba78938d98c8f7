#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/helpers/Direction.h"
#include "player/RewardData.h"

namespace game {
class ActionButton;

// The chest at a stage of an event. A tap tells what is in it.
class EventStageChestReward final : public Component {
 public:
  // `direction` is the side on which the tooltip opens: Up or Down.
  void Initialize(std::vector<RewardData> rewards, Direction direction);
  void SetButtonEnabled(bool enabled);
  // Shows what is in the chest for that many seconds, also without a tap.
  void ShowTooltip(float seconds);

 private:
  Ref<ActionButton> _infoButton;
  std::vector<RewardData> _rewards;
  Direction _direction{};
  FIELDS(Component, _infoButton)
};
}  // namespace game
