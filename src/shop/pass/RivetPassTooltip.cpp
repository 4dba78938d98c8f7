/*
 * Opens a balloon at a touched button, with a text or with a list of rewards. Both ways take their
 * place and direction from RulesFor and end in Show, which sorts the balloon before it opens it.
 */
#include "shop/pass/RivetPassTooltip.h"

#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
// Above the middle of the screen, a tooltip opens downwards, so that it stays in sight.
TooltipRules RulesFor(ActionButton& touched, SceneObject& parent) {
  const Vec3 place = touched.Object().Position();
  return {.SourceInteractable = &touched,
          .Parent = &parent,
          .TargetPoint = place,
          .DefaultDirection = place.y > 0 ? Direction::Down : Direction::Up,
          .ArrowPointOffset = {0, 0.7f},
          .Background = TooltipBackgroundType::Yellow};
}
void Show(GenericTooltipDisplay& tooltip) {
  // The same order as that of the rewards floating up from a claim in RivetPassRewardDisplay.cpp.
  constexpr int aboveList = 900;
  tooltip.SetSorting(SortingLayer::Dialog, aboveList);
  tooltip.Show(true);
}
}  // namespace

// `term` is a key that is looked up here, so callers pass no finished text.
void RivetPassTooltip::ShowText(ActionButton& touched, SceneObject& parent, const std::string& term) {
  Show(TooltipUtils::InitializeAutoSizableTextTooltip(RulesFor(touched, parent), FastLocalize::Get(term),
                                                      {.Size = {5.6f, 1.8f}}));
}
void RivetPassTooltip::ShowRewards(ActionButton& touched, SceneObject& parent, std::span<const RewardData> rewards) {
  Show(RewardTooltip::InitializeRewardTooltip(RulesFor(touched, parent), rewards));
}
}  // namespace game
