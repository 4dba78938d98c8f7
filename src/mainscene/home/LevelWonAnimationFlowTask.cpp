/*
 * Plays the home screen's reaction to a won level as one task on the main scene's lane. Run goes
 * through its steps in turn: the collected items fall, the coins set off, the home page moves on
 * to the next level, and card packs opened from the crate are shown. The waits between them follow
 * the flow speed. DelayCoins belongs before Run, because FlyCoins later swaps that hold for the
 * delayed amount of the flying coins.
 */
#include "mainscene/home/LevelWonAnimationFlowTask.h"

#include "collection/packs/HomePageCrateRewardService.h"
#include "collection/packs/PackShow.h"
#include "engine/drawing/SpriteRenderer.h"
#include "levels/NextLevel.h"
#include "mainscene/MainSceneStateService.h"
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

// Completed tasks are searched too, so the task is still found after its turn. The cast gives null
// when there is none.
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
  // The speed can change while there is no main scene UI, so a missing one is skipped here.
  if (const auto* ui = MainSceneUI::Find()) ui->HomePage().SetCrateAnimationMultiplier(multiplier);
}

Routine LevelWonAnimationFlowTask::Run() {
  SetSpeedMultiplier(FlowSpeedService::BaseSpeedMultiplier());
  std::vector<LockHold> buttons;
  // This only looks at the opened packs; they are taken further down. The locks live in a local of
  // the coroutine, so they last until Run ends.
  if (!CardPacks::Instance().Opened(HomePageCrateRewardService::Claim).empty())
    buttons = MainSceneStateService::Instance().HoldAllButtons();
  StepwiseResult<float> duration;
  co_await _levelWonAnimation.StartPlayTask(duration);
  // The next step starts 0.12 seconds before the items have finished, so the two overlap.
  co_await WaitForSecondsWithTimeMultiplier(duration.Result() - 0.12f);
  if (_coinAmount > 0) {
    FlyCoins();
    co_await WaitForSecondsWithTimeMultiplier(0.25f);
  }
  HomePage& home = MainSceneUI::Instance().HomePage();
  home.PlayNextLevelSequence();
  constexpr float untilPacks = 0.35f;
  co_await WaitForSecondsWithTimeMultiplier(untilPacks);
  const double packsBegan = Clock::Instance().GameTime();
  if (auto packs = CardPacks::Instance().TakeOpened(HomePageCrateRewardService::Claim);
      !packs.empty()) {  // the first one jumps out of the crate
    SceneObject& pack = home.Crate().CardPack().Object();
    // The show starts at the position of the crate's own pack, which is hidden so that the pack is
    // not seen twice.
    pack.SetActive(false);
    co_await PackShow::PlayToTheEnd(std::move(packs), pack.Position());
  }
  // The next crate comes also while the cards are shown.
  const auto passed = float(Clock::Instance().GameTime() - packsBegan) * SpeedMultiplier();
  // The whole stretch from PlayNextLevelSequence is 1.95 seconds at normal speed. If the cards
  // took 1 second at multiplier 1, then 1.95 - 0.35 - 1 = 0.6 is left. Real time is multiplied by
  // the speed first, because the wait counts in scaled seconds.
  co_await WaitForSecondsWithTimeMultiplier(1.95f - untilPacks - passed);
}

void LevelWonAnimationFlowTask::FlyCoins() {
  // From here on each flying coin holds its own share of the delayed amount.
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Coin, _coinAmount);
  // Released only after the increase above. The other way round, the counter could show the coins
  // for a moment before they fly.
  _delayedCoins.Release();
  MainSceneUI::Instance().HomePage().Crate().PlayCoinWinAnimation(_coinAmount);
}
}  // namespace game
