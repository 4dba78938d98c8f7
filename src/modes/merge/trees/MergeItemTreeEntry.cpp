#include "modes/merge/trees/MergeItemTreeEntry.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "modes/merge/MergeEventData.h"
#include "modes/merge/MergeLook.h"

namespace game {
COMPONENT(MergeItemTreeEntry);

void MergeItemTreeEntry::Initialize(const Facts& facts) {
  auto& assets = Resources::Instance();
  _background->SetSprite(assets.Load<Sprite>(facts.IsSelected ? "Kit/CardChosen" : "Kit/Card"));
  _itemSprite->SetSprite(MergeLookService::Instance().Look().Item(facts.ItemId).Picture);
  if (!facts.IsKnown) _itemSprite->SetSharedMaterial(assets.Load<Material>("Materials/GrayScaleMaterial"));
  _levelText->SetText(FastLocalize::Get("level_with_number", MergeEventUtils::GetItemLevel(facts.ItemId)));
  _arrow->SetActive(!facts.IsLast);
  if (_energyText && !facts.Rewards.empty()) _energyText->SetText(std::to_string(facts.Rewards.front().Amount));
  if (_rewards) ShowRewards(facts.Rewards);
}
// Those for which there is no room at the usual size are smaller.
void MergeItemTreeEntry::ShowRewards(const std::vector<RewardData>& rewards) {
  constexpr float usualWidth = 1.25f;
  const float room = _rewards->Size().x, width = std::min(usualWidth, room / float(rewards.size()));
  for (size_t i = 0; i < rewards.size(); ++i) {
    auto& display = Instantiate<RewardDisplay>("Dialogs/Merge/MergeGiftboxItemTreeRewardDisplay", &_rewards->Object());
    display.Object().SetLocalPosition({width * (float(i) + 0.5f) - room / 2, 0, 0});
    display.SetScale(width / usualWidth);
    display.SetRewardData(rewards[i], RewardDisplay::VisualStyle::Tooltip);
    display.SetSorting(SortingLayer::Dialog, 4);
    display.SetMaskInteraction(MaskInteraction::VisibleInsideMask);
  }
}
}  // namespace game
