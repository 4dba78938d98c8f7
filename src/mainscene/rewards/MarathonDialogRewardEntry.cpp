#include "mainscene/rewards/MarathonDialogRewardEntry.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "player/RewardUtils.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(MarathonDialogRewardEntry);

void MarathonDialogRewardEntry::Initialize(int step, const RewardData& reward, bool isClaimed, bool isLast,
                                           InteractableObject& list) {
  _stepText->SetText(std::to_string(step));
  _stepText->Object().SetActive(!isClaimed);
  const bool isGrand = isLast && reward.RewardType == InventoryType::Coin;
  _reward->SetRewardData(isGrand ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
  _tick->SetActive(isClaimed);
  _lock->SetActive(!isClaimed);
  if (isClaimed) {
    const float alpha = isLast ? 0.7f : 0.5f;
    for (const auto& renderer : _transparentRenderers) renderer->SetAlpha(alpha);
    for (const auto& text : _transparentTexts) text->SetAlpha(alpha);
  }
  _button->SetEnabled(!isClaimed);
  _button->SetTargetMask(&list);
  _button->AssignAction({this, [this] { OnTouch(); }});
}

// PENDING(collection): packs tell how many cards they have, and lead to more about them
void MarathonDialogRewardEntry::OnTouch() {
  const Vec3 place = _reward->Object().Position();
  auto& tooltip =
      TooltipUtils::InitializeTextTooltip({.SourceInteractable = _button.Get(),
                                           .Parent = &Object(),
                                           .TargetPoint = place,
                                           .DefaultDirection = place.y > 0 ? Direction::Down : Direction::Up,
                                           .ArrowPointOffset = {0, 0.55f},
                                           .Background = TooltipBackgroundType::Yellow},
                                          FastLocalize::Get(_lockedText), {.Size = {6, 1.9f}});
  tooltip.SetSorting(SortingLayer::Dialog, 700);
  tooltip.Show(true);
}
}  // namespace game
