#include "mainscene/rewards/MarathonDialogRewardEntry.h"

#include "collection/dialogs/PackMoreInformationDialog.h"
#include "collection/packs/PackContentsView.h"
#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "player/InventoryTypeUtil.h"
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
  _packContents->Show(reward.RewardType);
  _tick->SetActive(isClaimed);
  _lock->SetActive(!isClaimed);
  if (_verticalLine) _verticalLine->SetActive(!isLast);
  if (_loopParticle) _loopParticle->SetActive(isLast && !isClaimed);
  if (isClaimed) {
    const float alpha = isLast ? 0.7f : 0.5f;
    for (const auto& renderer : _transparentRenderers) renderer->SetAlpha(alpha);
    for (const auto& text : _transparentTexts) text->SetAlpha(alpha);
  }
  _button->SetEnabled(!isClaimed);
  _list = &list;
  _button->SetTargetMask(&list);
  _button->AssignAction({this, [this] { OnTouch(); }});
}

void MarathonDialogRewardEntry::OnTouch() {
  if (_lockAnimator) _lockAnimator->Play("Touch");
  const Vec3 place = _reward->Object().Position();
  const bool isInUpperHalf = place.y > _list->Object().Position().y;
  const TooltipRules rules{.SourceInteractable = _button.Get(),
                           .Parent = &Object(),
                           .TargetPoint = place,
                           .DefaultDirection = isInUpperHalf ? Direction::Down : Direction::Up,
                           .ArrowPointOffset = {0, 0.55f},
                           .Background = TooltipBackgroundType::Yellow};
  const InventoryType type = _reward->Reward().RewardType;
  auto& tooltip = InventoryTypeUtil::IsPackOrWildcard(type)
                      ? PackMoreInformationDialog::CreateTooltip(rules, type)
                      : TooltipUtils::InitializeTextTooltip(rules, FastLocalize::Get(_lockedText), {.Size = {6, 1.9f}});
  tooltip.SetSorting(SortingLayer::Dialog, 700);
  tooltip.Show(true);
}
}  // namespace game
