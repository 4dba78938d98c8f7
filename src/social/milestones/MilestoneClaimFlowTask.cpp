/*
 * Opens the reward dialog, waits until all dialogs have closed, and then plays the flights, first
 * the frame and after it the rewards. The reward displays are made by the flight controller and
 * lent to the dialog, which may hide them; the same displays are used again for the flight.
 */
#include "social/milestones/MilestoneClaimFlowTask.h"

#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "social/milestones/FrameCollectAnimation.h"
#include "social/milestones/MilestoneRewardDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// Shows the rewards again, which were hidden while the dialog showed the frame.
Routine ComeBack(std::vector<Ref<RewardDisplay>> rewards) {
  constexpr float seconds = 0.35f;
  for (const auto& reward : rewards) {
    SceneObject& object = reward->Object();
    const Vec3 scale = object.LocalScale();
    object.SetActive(true);
    object.SetLocalScale(0);
    Tween::ScaleTo(object, scale, seconds).SetEase(Ease::OutBack);
  }
  // Growing takes 0.35 seconds, so the wait of 0.75 lets the rewards stand for another 0.4 before
  // they fly.
  co_await Seconds(seconds + 0.4);
}
}  // namespace

Routine MilestoneClaimFlowTask::Run() {
  auto& dialog =
      DialogService::Instance().CreateDialog<MilestoneRewardDialog>("Profile/RewardScreen/MilestoneRewardDialog");
  dialog.Initialize();
  if (_frameId) dialog.SetFrame(_frameId);
  Ref<RewardCollectAnimationController> flight;
  if (!_rewards.empty()) {
    flight = &RewardCollectAnimationController::Create();
    for (const RewardData& reward : _rewards)
      flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
    dialog.SetRewardDisplays(flight->Rewards());
  }
  // Taken before Show, because the dialog may be gone when the flight begins. The picture outlives
  // it, since Close moves it out.
  const Ref<FrameCollectAnimation> frame = dialog.Frame();
  dialog.Show();
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();

  if (frame) {
    co_await frame->Fly();
    co_await Seconds(0.5);
    // The dialog hides the rewards only when it shows a frame, so without one they can fly at
    // once.
    if (flight) co_await ComeBack(flight->Rewards());
  }
  if (flight) co_await flight->PlayCollectAnimation();
}
}  // namespace game
