#include "mainscene/rewards/ShopClaimAnimation.h"

#include "engine/core/Random.h"
#include "foundation/helpers/Frames.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "system/HapticFeedbackService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
constexpr float RestScale = 1.35f, Overshoot = 1.1f;
constexpr float BetweenTwo = 0.2f;

// Alternately left and right of the middle, each one higher than the one before.
Vec3 GetPosition(size_t order, size_t count) {
  if (count == 1) return {0, 1, 0};
  const float aside = Random::Instance().Float(0.8f, 1.3f);
  return {order % 2 ? aside : -aside, float(order) - 2, 0};
}
void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}

void PopUp(RewardDisplay& reward, Vec3 to, float scale, float delay) {
  SceneObject& object = reward.Object();
  object.SetLocalPosition({0, -0.225f, 0});
  object.SetLocalScale(0.35f);
  object.SetActive(false);
  const auto appear = [&reward] {
    reward.Object().SetActive(true);
    reward.PlayTrailParticle(true);
    reward.ShowRays(true);
    reward.PlayRewardAudio();
    Pulse(HapticFeedbackType::Light);
  };
  Sequence::Create(&reward)
      .Interval(delay)
      .Call({&reward, appear})
      .Append(Tween::MoveLocalTo(object, Axis::X, to.x, Frames(35)).SetEase(Ease::OutSine))
      .Join(Tween::MoveLocalTo(object, Axis::Y, to.y, Frames(35)).SetEase(Ease::OutBack, 2.3f))
      .Join(Tween::ScaleTo(object, Overshoot * scale, Frames(28)).SetEase(Ease::Linear))
      .Call([] { Pulse(HapticFeedbackType::Medium); })
      .Append(Tween::ScaleTo(object, scale, Frames(7)).SetEase(Ease::InSine));
}
}  // namespace

Routine ShopClaimAnimation::Play(std::vector<RewardData> rewards) {
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  const Ref flight = &RewardCollectAnimationController::Create();
  std::erase_if(rewards, [](const RewardData& reward) { return reward.IsNothing(); });
  for (const RewardData& reward : rewards) flight->InstantiateRewardDisplay(reward).Object().SetActive(false);
  co_await Seconds(0.5);
  const auto views = flight->Rewards();
  for (size_t i = 0; i < views.size(); ++i)
    PopUp(*views[i], GetPosition(i, views.size()), views.size() == 1 ? RestScale * RestScale : RestScale,
          float(i) * BetweenTwo);
  co_await Seconds(std::max(1.5, 0.7 + BetweenTwo * double(views.size())));
  co_await flight->PlayCollectAnimation();
}
void ShopClaimAnimation::ChangeToHomePageAndPlayClaimAnimation(std::vector<RewardData> rewards) {
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true, PageTriggerSourceType::ShopPurchase);
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Play(std::move(rewards)));
}
}  // namespace game
