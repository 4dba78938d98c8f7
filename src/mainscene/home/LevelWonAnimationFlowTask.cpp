#include "mainscene/home/LevelWonAnimationFlowTask.h"

#include "levels/NextLevel.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/HomePageCrateController.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
LevelWonAnimationFlowTask::LevelWonAnimationFlowTask(std::map<int, int> collectedItems, int coins)
    : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::LevelWonAnimation,
                            {.WaitPageIndex = std::nullopt, .ShouldWaitForAnyActiveDialog = false}),
      _levelWonAnimation(std::move(collectedItems)),
      _coinAmount(coins) {
  FollowFlowSpeed();
}

std::shared_ptr<LevelWonAnimationFlowTask> LevelWonAnimationFlowTask::Find() {
  const auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  return std::dynamic_pointer_cast<LevelWonAnimationFlowTask>(
      lane.Find(int(MainSceneFlowTaskOrder::LevelWonAnimation), {.Active = true, .Upcoming = true, .Completed = true}));
}

void LevelWonAnimationFlowTask::DelayCoins() {
  if (_coinAmount > 0) _delayedCoins = DelayedRewardService::Instance().Hold(InventoryType::Coin, _coinAmount);
}

bool LevelWonAnimationFlowTask::ShouldLockButtons() {
  return _coinAmount > 0 || NextLevel::Pending() != LevelKind::Match;
}

void LevelWonAnimationFlowTask::SetSpeedMultiplier(float multiplier) {
  BaseMainSceneFlowTask::SetSpeedMultiplier(multiplier);
  _levelWonAnimation.SetSpeedMultiplier(multiplier);
  if (const auto* ui = MainSceneUI::Find()) ui->HomePage().SetCrateAnimationMultiplier(multiplier);
}

Routine LevelWonAnimationFlowTask::Run() {
  SetSpeedMultiplier(FlowSpeedService::BaseSpeedMultiplier());
  // PENDING(collection): MainSceneStateService.HoldAllButtons until the end, where the level has brought card packs
  StepwiseResult<float> duration;
  co_await _levelWonAnimation.StartPlayTask(duration);
  co_await WaitForSecondsWithTimeMultiplier(duration.Result() - 0.12f);
  if (_coinAmount > 0) {
    FlyCoins();
    co_await WaitForSecondsWithTimeMultiplier(0.25f);
  }
  MainSceneUI::Instance().HomePage().PlayNextLevelSequence();
  co_await WaitForSecondsWithTimeMultiplier(1.95f);
}

void LevelWonAnimationFlowTask::FlyCoins() {
  // The flight takes over what is delayed, coin by coin.
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Coin, _coinAmount);
  _delayedCoins.Release();
  MainSceneUI::Instance().HomePage().Crate().PlayCoinWinAnimation(_coinAmount);
}
}  // namespace game
