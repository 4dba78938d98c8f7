/*
 * Creates all rewards hidden, lets them pop up at staggered times, and then gives them to the
 * collect animation. The pop-ups run on their own while the routine waits for a computed time, so
 * their timing and that wait belong together.
 */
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
constexpr float RestScale = 1.35f;
constexpr float BetweenTwo = 0.2f;

// Alternately left and right of the middle, each one higher than the one before.
Vec3 GetPosition(size_t order, size_t count) {
  if (count == 1) return {0, 1, 0};
  const float aside = Random::Instance().Float(0.8f, 1.3f);
  // Four rewards stand at heights -2, -1, 0 and 1, the first on the left.
  return {order % 2 ? aside : -aside, float(order) - 2, 0};
}
void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}

void PopUp(RewardDisplay& reward, Vec3 to, float scale, float delay) {
  SceneObject& object = reward.Object();
  object.SetLocalPosition({0, -0.225f, 0});
  // It stays hidden during the delay. The appearing sequence makes it active again.
  object.SetActive(false);
  const auto appear = [&reward] {
    reward.PlayRewardAudio();
    Pulse(HapticFeedbackType::Light);
  };
  // CallAt counts from the start of the whole sequence, so the delay is added here again. The
  // second pulse comes after the 35 frames that CreateAppearSequence needs to reach `to`; change
  // both together.
  Sequence::Create(&reward)
      .Interval(delay)
      .Append(reward.CreateAppearSequence(to, scale))
      .CallAt(delay, {&reward, appear})
      .CallAt(delay + Frames(35), [] { Pulse(HapticFeedbackType::Medium); });
}
}  // namespace

Routine ShopClaimAnimation::Play(std::vector<RewardData> rewards) {
  std::erase_if(rewards, [](const RewardData& reward) {
    return reward.IsNothing() || reward.RewardType == InventoryType::NoAds;  // which is counted nowhere
  });
  if (rewards.empty()) co_return;
  // Both holds are locals of the routine and end with it. They are taken before the first wait, so
  // no touch or popup gets in between, and not at all if there is nothing to show.
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  const Ref flight = &RewardCollectAnimationController::Create();
  for (const RewardData& reward : rewards) flight->InstantiateRewardDisplay(reward).Object().SetActive(false);
  co_await Seconds(0.5);
  const auto views = flight->Rewards();
  for (size_t i = 0; i < views.size(); ++i)
    PopUp(*views[i], GetPosition(i, views.size()), views.size() == 1 ? RestScale * RestScale : RestScale,
          float(i) * BetweenTwo);
  // Up to four rewards wait 1.5 seconds. Six wait 1.9, as the last of them starts only after 1.0.
  co_await Seconds(std::max(1.5, 0.7 + BetweenTwo * double(views.size())));
  co_await flight->PlayCollectAnimation();
}
void ShopClaimAnimation::ChangeToHomePageAndPlayClaimAnimation(std::vector<RewardData> rewards) {
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true, PageTriggerSourceType::ShopPurchase);
  // The rewards move into the task, which belongs to the main scene's scope, so the caller need
  // not keep anything alive.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Play(std::move(rewards)));
}
}  // namespace game
