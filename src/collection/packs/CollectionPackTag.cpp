/*
 * Adds a tag to the dialog before a level if the crate holds a pack, and explains that pack in a
 * tooltip. The static entry decides whether there is a tag at all; Created then picks the picture
 * and connects the button.
 */
#include "collection/packs/CollectionPackTag.h"

#include "collection/dialogs/PackMoreInformationDialog.h"
#include "collection/packs/HomePageCrateRewardService.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "levels/dialogs/DialogSlots.h"
#include "mainscene/rewards/RewardDisplayUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionPackTag);

// The function is asked for the tag's prefab, and nullptr means that there is none. Created can
// therefore count on a pack in the crate.
static const Listed<PrelevelTag> Tag{{PrelevelTag::Place::CollectionPack, [] {
  return HomePageCrateRewardService::PackInCrate().IsNothing() ? nullptr : "Collection/PackTag";
}}};

void CollectionPackTag::Created() {
  _pack->SetSprite(RewardDisplayUtils::Instance().GetItemSprite(HomePageCrateRewardService::PackInCrate().RewardType));
  _button->AssignAction({this, [this] { ShowTooltip(); }});
}
void CollectionPackTag::ShowTooltip() {
  // The pack is read again at each tap, while the picture was chosen once in Created. The arrow
  // points 0.9 above the tag's centre.
  auto& tooltip = PackMoreInformationDialog::CreateTooltip({.SourceInteractable = _button.Get(),
                                                            .Parent = &Object(),
                                                            .TargetPoint = Object().Position(),
                                                            .DefaultDirection = Direction::Up,
                                                            .ArrowPositionAnchor = TooltipArrowAnchorType::Left,
                                                            .ArrowPosition = 1,
                                                            .ArrowPointOffset = {0, 0.9f},
                                                            .Background = TooltipBackgroundType::Yellow},
                                                           HomePageCrateRewardService::PackInCrate().RewardType);
  tooltip.SetSorting(SortingLayer::Dialog, 640);
  tooltip.Show(true);
}
}  // namespace game
