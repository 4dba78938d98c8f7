#include "shop/pass/RivetPassInitialRewardsDialog.h"

#include <AudioTags.h>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/LifeService.h"
#include "shop/pass/RivetPassEventService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(RivetPassInitialRewardsDialog);

namespace {
struct Gift {
  InventoryType Type;
  const char* Text;
  float X;  // where it waits for the other gifts
};
constexpr Gift Gifts[] = {{InventoryType::GoldenName, "golden_name_info", -2.9f},
                          {InventoryType::TeamGift, "team_gift_info", 2.9f},
                          {InventoryType::MaxLife, "max_life_info", 0}};
constexpr float Scale = 2, Height = -1.9f;
}  // namespace

Task RivetPassInitialRewardsDialog::Open() {
  auto& dialog = DialogService::Instance().CreateDialog<RivetPassInitialRewardsDialog>(
      RivetPassEventService::Instance().Protoforms().CongratulationsDialog);
  dialog.Initialize();
  RewardFlow flow;
  for (const Gift& gift : Gifts) flow.Rewards.push_back({gift.Type, 1});
  return GenericRewardFlowController::Start(dialog, std::move(flow));
}

void RivetPassInitialRewardsDialog::SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) {
  _gifts = Sorted(rewards);
  for (const auto& gift : _gifts) {
    gift->Object().SetPosition(Object().Position() + Vec3(0, Height, 0));
    gift->Object().SetLocalScale(0);
  }
  PassGoldenNameUtils::HandleGoldenNameWithParticle(*_goldenName, *_glitter);
  _maxLifeAmount->SetText(std::to_string(LifeService::PremiumMaxLifeAmount));
  _goldenName->Object().SetParent(&_gifts.front()->Object());
  _maxLifeAmount->Object().SetParent(&_gifts.back()->Object());
}
void RivetPassInitialRewardsDialog::PlayShowAnimation() {
  OnShowAnimationCompleted();
  if (!_isPresented) Start(Present());
}
void RivetPassInitialRewardsDialog::OnTapped() {
  if (_isPresented) return RewardDialogBase::OnTapped();
  _isHurried = true;
}
Routine RivetPassInitialRewardsDialog::WaitOrTap(float seconds) {
  const double end = Clock::Instance().GameTime() + double(seconds);
  while (!_isHurried && Clock::Instance().GameTime() < end) co_await NextFrame();
}

Routine RivetPassInitialRewardsDialog::Present() {
  constexpr float untilFirstGift = 1.2f;
  AudioService::Instance().Play(AudioTag::Congratulations_Open);
  _callText->SetText(FastLocalize::Get("tap_to_skip"));
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this);
  AppearTitle(_showAnimation, 0.1f);
  AppearContinueText(_showAnimation, 0.9f);
  co_await WaitOrTap(untilFirstGift);
  for (size_t i = 0; i < _gifts.size(); ++i) co_await PresentGift(i);
  _callText->SetText(FastLocalize::Get("tap_to_claim"));
  _isPresented = true;
}
Routine RivetPassInitialRewardsDialog::PresentGift(size_t index) {
  constexpr float grows = 0.45f, isRead = 1.5f, moves = 0.4f;
  SceneObject& gift = _gifts[index]->Object();
  _isHurried = false;
  _giftText->SetText(FastLocalize::Get(Gifts[index].Text));
  _giftText->SetAlpha(0);
  Tween::FadeTo(*_giftText, 1, grows);
  AudioService::Instance().Play(AudioTag::Congrats_Reward_Appear);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  _gifts[index]->ShowRays(true);
  co_await Tween::ScaleTo(gift, Scale, grows).SetEase(Ease::OutBack);
  co_await WaitOrTap(isRead);
  if (Gifts[index].X == 0) co_return;
  AudioService::Instance().Play(AudioTag::Congrats_Reward_Swish);
  co_await Tween::MoveLocalTo(gift, Axis::X, Gifts[index].X, moves).SetEase(Ease::OutCubic);
}
}  // namespace game
