/*
 * Shows a small reward picture with its amount and starts the animations around it. The two
 * flights act on a copy, so the sticker itself stays where it is and can show something else. Only
 * the change of target animates the sticker, through its scale container.
 */
#include "mainscene/rewards/StickerRewardDisplay.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "mainscene/rewards/RewardDisplayUtils.h"

namespace game {
COMPONENT(StickerRewardDisplay);

void StickerRewardDisplay::SetRewardData(const RewardData& reward) {
  _reward = reward;
  _rewardIcon->SetSprite(reward.IsNothing() ? nullptr
                                            : RewardDisplayUtils::Instance().GetStickerSprite(reward.RewardType));
  _amountText->SetText(RewardDisplayUtils::GetAmountText(reward));
}
// It takes two orders, `order` for the picture and the next one for the amount, which must stay
// readable on top.
void StickerRewardDisplay::SetSorting(SortingLayer layer, int order) {
  _rewardIcon->SetLayer(layer);
  _rewardIcon->SetOrder(order);
  _amountText->SetLayer(layer);
  _amountText->SetOrder(order + 1);
}

static AnimatedStickerDisplay& CopyOf(const StickerRewardDisplay& sticker, float above) {
  auto& copy = Instantiate<AnimatedStickerDisplay>("UI/MainScene/Event/AnimatedStickerDisplay", &sticker.Object());
  copy.Initialize(sticker, above);
  return copy;
}
void StickerRewardDisplay::PlayFloatRewardAnimation(int sortingOrder, float seconds) const {
  auto& copy = CopyOf(*this, 1.3f);
  // The copy stays in the sticker's layer but gets an order of its own, so it can rise in front of
  // its neighbours.
  copy.SetSorting(_rewardIcon->Layer(), sortingOrder);
  copy.DoFloatRewardAnimation({.Seconds = seconds});
}
Sequence StickerRewardDisplay::PlayJumpAndMoveAnimation(Vec3 destination, Vec3 jump) const {
  return CopyOf(*this, 0).DoJumpAndMoveRewardAnimation(destination, jump);
}
void StickerRewardDisplay::PlayTargetChangeAnimation(Callback<> onChange, float seconds) {
  // A change that is still running is completed first, so that two sequences do not scale the
  // container at once.
  _targetChange.Complete();
  // The callback runs at scale 0, where the swap cannot be seen. With 0.25 seconds it comes after
  // 0.25, and the whole takes 0.5.
  _targetChange = Sequence::Create(this)
                      .Append(Tween::ScaleTo(*_scaleContainer, 0, seconds).SetEase(Ease::InBack))
                      .Call(std::move(onChange))
                      .Append(Tween::ScaleTo(*_scaleContainer, 1, seconds).SetEase(Ease::OutBack));
}
}  // namespace game
