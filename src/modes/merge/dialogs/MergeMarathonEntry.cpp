#include "modes/merge/dialogs/MergeMarathonEntry.h"

#include "collection/packs/PackContentsView.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/MergeLook.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MergeMarathonEntry);

RectFrame& MergeMarathonEntry::Frame() const {
  return *_frame;
}
SceneObject& MergeMarathonEntry::Icon() const {
  return _itemIcon->Object();
}

void MergeMarathonEntry::Initialize(int level, bool isCompleted) {
  const int itemId = MergeEventUtils::GetItemId(MergeEventData::MainTreeId, level);
  _itemIcon->SetSprite(MergeLookService::Instance().Look().Item(itemId).Picture);
  _levelText->SetText(std::to_string(level));
  _rewards = MergeEventService::Instance().CurrentEventData()->StepRewards(level);
  const bool isOne = _rewards.size() == 1;
  _rewardDisplay->Object().SetActive(isOne);
  _gift->SetActive(_rewards.size() > 1);
  if (isOne) {
    _rewardDisplay->SetRewardData(_rewards.front());
    _packContents->Show(_rewards.front().RewardType);
  }
  _actionButton->AssignAction({this, [this] { ShowTooltip(); }});
  ShowState(isCompleted);
}
void MergeMarathonEntry::ShowState(bool isCompleted) {
  _isCompleted = isCompleted;
  auto& assets = Resources::Instance();
  _background->SetSprite(assets.Load<Sprite>(isCompleted ? "MergeCommon/StepDone" : "MergeCommon/Step"));
  _itemIcon->SetSharedMaterial(isCompleted ? nullptr : assets.Load<Material>("Materials/GrayScaleMaterial"));
  _reward->SetActive(!isCompleted);
  _tick->SetActive(isCompleted);
}

void MergeMarathonEntry::ShowTooltip() {
  const TooltipRules rules{.SourceInteractable = _actionButton.Get(),
                           .Parent = &Object(),
                           .TargetPoint = Object().Position() - Vec3(0, _frame->Size().y / 2, 0)};
  const auto* term = _isCompleted ? "merge_marathon_entry_unlocked" : "merge_marathon_entry_locked";
  auto& tooltip = !_isCompleted && _rewards.size() > 1 ? RewardTooltip::InitializeRewardTooltip(rules, _rewards)
                                                       : TooltipUtils::InitializeAutoSizableTextTooltip(
                                                             rules, FastLocalize::Get(term), {.Size = {8, 1.6f}});
  tooltip.SetSorting(SortingLayer::Dialog, 900);
  tooltip.Show(true);
}

Sequence MergeMarathonEntry::PlayClaimAnimation(int sortingOrder) {
  FloatRewards(Object(), _rewards, sortingOrder);
  ShowState(true);
  _tick->SetLocalScale(0);
  SceneObject& icon = Icon();
  _done = Sequence::Create(this)
              .Append(Tween::ScaleTo(icon, 1.22f, 0.0667f).SetEase(Ease::OutSine))
              .Append(Tween::ScaleTo(icon, 0.88f, 0.0833f).SetEase(Ease::OutSine))
              .Append(Tween::ScaleTo(icon, 1, 0.0833f).SetEase(Ease::OutSine))
              .Insert(0.45f, Tween::ScaleTo(*_tick, 1, 0.4f).SetEase(Ease::OutBack));
  return _done;
}
}  // namespace game
