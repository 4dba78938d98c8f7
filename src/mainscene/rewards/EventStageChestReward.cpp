#include "mainscene/rewards/EventStageChestReward.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(EventStageChestReward);

void EventStageChestReward::Initialize(std::vector<RewardData> rewards, Direction direction) {
  _rewards = std::move(rewards);
  _direction = direction;
  constexpr float seconds = 1.8f;
  _infoButton->AssignAction({this, [this] { ShowTooltip(seconds); }});
}
void EventStageChestReward::SetButtonEnabled(bool enabled) {
  _infoButton->SetEnabled(enabled);
}
void EventStageChestReward::ShowTooltip(float seconds) {
  auto& tooltip = RewardTooltip::InitializeRewardTooltip(
      {.SourceInteractable = _infoButton.Get(),
       .Parent = &Object(),
       .TargetPoint = Object().Position(),
       .DefaultDirection = _direction,
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(_direction)},
      _rewards);
  tooltip.SetSorting(SortingLayer::Dialog, 700);
  tooltip.SetAppearDuration(seconds);
  tooltip.Show(true);
}
}  // namespace game
