#include "mainscene/rewards/RewardCollectAnimationController.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
COMPONENT(RewardCollectAnimationController);
using enum InventoryType;

namespace {
constexpr float BetweenTwo = 0.0965f;
constexpr int Order = 850;
constexpr float PanelSeconds = 0.65f;  // for which a panel goes on counting what has reached it
constexpr int CoinsSeen = 5;

// The page button to which gifts for the team and golden names fly, or null for all other rewards.
const BottomPanelButton* PageButtonFor(InventoryType type) {
  const auto& buttons = MainSceneUI::Instance().BottomPanel();
  if (type == TeamGift) return buttons.GetButton(Pages::SocialPageIndex);
  return type == GoldenName ? buttons.GetButton(Pages::LeaderboardPageIndex) : nullptr;
}
bool IsCountedByPanel(InventoryType type) {
  return type == Coin || type == GrandCoin || type == Life || type == MaxLife || type == UnlimitedLife;
}
bool IsForLevels(InventoryType type) {
  return (type >= TimeBooster && type <= FreezeBooster) || type == UnlimitedTimeBooster ||
         type == UnlimitedLightningBooster || type == DoubleKey;
}
}  // namespace

RewardCollectAnimationController& RewardCollectAnimationController::Create(SceneObject* parent) {
  if (!parent) parent = &ScopeManager::Instance().GetServiceScope(ServiceScopeType::MainSceneScope)->ScopeObject();
  return SceneObject::Create("RewardCollectAnimationContainer", parent).Add<RewardCollectAnimationController>();
}

RewardDisplay& RewardCollectAnimationController::InstantiateRewardDisplay(const RewardData& reward,
                                                                          RewardDisplay::VisualStyle style) {
  auto& view = Instantiate<RewardDisplay>("Dialogs/RewardDisplay", &Object());
  view.SetRewardData(reward, style);
  Add(view);
  return view;
}
void RewardCollectAnimationController::Add(RewardDisplay& view) {
  view.Object().SetParent(&Object());
  const RewardData& reward = view.Reward();
  _rewards.push_back({&view, DelayedRewardService::Instance().TakeOver(reward.RewardType, reward.Amount)});
}
std::vector<Ref<RewardDisplay>> RewardCollectAnimationController::Rewards() const {
  std::vector<Ref<RewardDisplay>> rewards;
  for (const Flying& each : _rewards)
    if (each.View) rewards.push_back(each.View);
  return rewards;
}

Sequence RewardCollectAnimationController::PlayCollectAnimation(float intervalDuration) {
  _locks = MainSceneStateService::Instance().HoldAllButtons();
  _locks.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold());
  const Sequence all = Sequence::Create(this);
  float counting = 0;
  for (size_t i = 0; i < _rewards.size(); ++i) {
    if (!_rewards[i].View) continue;
    all.Insert(float(i) * (intervalDuration + BetweenTwo), Fly(_rewards[i]));
    if (IsCountedByPanel(_rewards[i].View->Reward().RewardType)) counting += PanelSeconds;
  }
  return all.Interval(counting).OnKill({this, [this] { Object().Destroy(); }});
}

Sequence RewardCollectAnimationController::PlayDisappearAnimation(float seconds) {
  for (Flying& reward : _rewards) reward.Share.Release();
  const Sequence all = Sequence::Create(this);
  for (const auto& view : Rewards()) all.Insert(0, view->CreateDisappearSequence(seconds));
  return all.OnKill({this, [this] { Object().Destroy(); }});
}

Sequence RewardCollectAnimationController::Fly(Flying& reward) {
  RewardDisplay& view = *reward.View;
  view.PlayTrailParticle(false);
  view.ShowRays(false);
  view.SetSorting(SortingLayer::UI, Order);
  SceneObject& object = view.Object();
  const Vec3 scale = object.LocalScale();
  const auto arrive = [&](void (RewardCollectAnimationController::*count)(Flying&)) {
    return Callback<>{this, [this, &reward, count] {
      (this->*count)(reward);
      reward.View->Object().Destroy();
    }};
  };
  const Sequence flight = Sequence::Create(&view);
  const InventoryType type = view.Reward().RewardType;
  if (IsCountedByPanel(type))
    return flight.Append(Tween::ScaleTo(object, scale * 0.25f, 0.375f).SetEase(Ease::InBack))
        .Call(arrive(type == Coin || type == GrandCoin ? &RewardCollectAnimationController::CountCoins
                                                       : &RewardCollectAnimationController::CountLives));
  if (type == MergeEnergy) return flight.Append(Tween::ScaleTo(object, 0, 0.375f).SetEase(Ease::InBack));
  const auto* page = PageButtonFor(type);
  if (!page && !IsForLevels(type)) return flight;  // counted nowhere on this screen: it stays until all have arrived
  const float seconds = page ? 0.6f : 0.46f;
  const Vec3 target = page ? page->Object().Position() : MainSceneUI::Instance().HomePage().GetPlayButtonPosition();
  return flight.Append(Tween::MoveTo(object, target, seconds).SetEase(Ease::InBack))
      .Join(Tween::ScaleTo(object, scale * 0.475f, seconds).SetEase(Ease::InBack))
      .Call(arrive(page ? &RewardCollectAnimationController::HitPageButton
                        : &RewardCollectAnimationController::HitPlayButton));
}

// From here on the coins and hearts of the panel hold the share.
void RewardCollectAnimationController::CountCoins(Flying& reward) {
  reward.Share.HandOver();
  MainSceneUI::Instance().TopPanel().Coins().PlayCoinCollectSequence(reward.View->RewardIconPosition(),
                                                                     reward.View->Reward().Amount, CoinsSeen, {});
}
void RewardCollectAnimationController::CountLives(Flying& reward) {
  reward.Share.HandOver();
  const auto [type, amount] = reward.View->Reward();
  const bool isFreeTime = type == UnlimitedLife;
  // A raised maximum of lives also brings the lives that fill it.
  const int lives =
      type == MaxLife ? DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Life) : amount;
  MainSceneUI::Instance().TopPanel().Lives().PlayLifeCollectSequence(reward.View->RewardIconPosition(),
                                                                     isFreeTime ? amount : 0, isFreeTime ? 0 : lives);
}
void RewardCollectAnimationController::HitPlayButton(Flying& reward) {
  reward.Share.Release();
  MainSceneUI::Instance().HomePage().PlayButton().PlayHitAnimation(false);
  AudioService::Instance().Play(AudioTag::Play_Button_Reward_Hit);
}
void RewardCollectAnimationController::HitPageButton(Flying& reward) {
  reward.Share.Release();
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  AudioService::Instance().Play(AudioTag::Play_Button_Reward_Hit);
}
}  // namespace game
