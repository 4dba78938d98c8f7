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
  for (size_t i = 0; i < std::min(_rewardPlaces.size(), facts.Rewards.size()); ++i) {
    auto& display =
        Instantiate<RewardDisplay>("Dialogs/Merge/MergeGiftboxItemTreeRewardDisplay", _rewardPlaces[i].Get());
    display.SetRewardData(facts.Rewards[i], RewardDisplay::VisualStyle::Tooltip);
  }
}
}  // namespace game
