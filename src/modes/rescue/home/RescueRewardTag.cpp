/*
 * Fills the tag with the current reward, or hides it if there is none. Initialize hands the reward
 * to the display, and ShowTooltip later reads its type back from there, so the tag keeps no copy
 * of its own. The button is enabled only for packs and wildcards.
 */
#include "modes/rescue/home/RescueRewardTag.h"

#include "collection/dialogs/PackMoreInformationDialog.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "player/InventoryTypeUtil.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescueRewardTag);

void RescueRewardTag::Initialize() {
  const auto reward = RescueFeatureService::Instance().TryGetCurrentReward();
  // Set in both cases, so that a tag which was hidden comes back when there is a reward.
  Object().SetActive(reward.has_value());
  if (!reward) return;
  _display->SetRewardData(*reward);
  _button->SetEnabled(InventoryTypeUtil::IsPackOrWildcard(reward->RewardType));
  _button->AssignAction({this, [this] { ShowTooltip(); }});
}
void RescueRewardTag::ShowTooltip() {
  auto& tooltip = PackMoreInformationDialog::CreateTooltip({.SourceInteractable = _button.Get(),
                                                            .Parent = &Object(),
                                                            .TargetPoint = Object().Position(),
                                                            .DefaultDirection = Direction::Up,
                                                            .ArrowPointOffset = {0, 0.7f},
                                                            .Background = TooltipBackgroundType::Yellow},
                                                           _display->Reward().RewardType);
  tooltip.SetSorting(SortingLayer::Dialog, 640);
  tooltip.Show(true);
}
}  // namespace game
