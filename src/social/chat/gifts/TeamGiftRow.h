#pragma once
#include "social/chat/ChatRow.h"
#include "social/chat/gifts/TeamGift.h"
#include "social/chat/gifts/TeamGiftService.h"

namespace game {
class ActionButton;
class RewardDisplay;

// Shows a gift, which those who may claim it open here.
class TeamGiftEntryView final : public ChatRow<TeamGiftData> {
 public:
  void Initialize(const std::shared_ptr<TeamGiftData>& data) override;
  void OnRecycle() override;
  void Destroyed() override { _opening.Kill(); }

 private:
  void ShowState();
  void ClaimGift();
  void OnAnswer(TeamGiftService::Outcome outcome);
  void ShowText();
  void ShowReward();
  void ShowBadge();

  Ref<ChatSenderView> _sender;
  Ref<TextRenderer> _giftText;
  Ref<SpriteRenderer> _badgePlace;  // the badge of the completed collection takes over its layer and order
  Ref<SceneObject> _badge;
  Ref<RewardDisplay> _rewardDisplay;
  Ref<ActionButton> _claimButton;
  Ref<ActionButton> _passButton;  // shown instead of _claimButton when the player could buy the pass
  Ref<SceneObject> _tick;
  std::shared_ptr<TeamGiftData> _data;
  Sequence _opening;
  Subscription _seasonChanged;
  FIELDS(ChatRow, _sender, _giftText, _badgePlace, _rewardDisplay, _claimButton, _passButton, _tick)
};
}  // namespace game
