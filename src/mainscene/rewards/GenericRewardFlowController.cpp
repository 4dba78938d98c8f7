#include "mainscene/rewards/GenericRewardFlowController.h"

#include "mainscene/MainSceneStateService.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/RewardUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
// PENDING(collection): CardPacks.TakeOpened(flow.Claim) are opened one after another after the tap, the first one from
// where it hangs; then the other rewards fly, completed sets are celebrated on the home page, each with its reward, and
// a completed stage has its popup
static Routine Play(Ref<RewardDialogBase> dialog, RewardFlow flow) {
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold();
  const Ref flight = &RewardCollectAnimationController::Create();
  for (const RewardData& reward : RewardUtils::AggregateRewardDataList(flow.Rewards))
    flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
  dialog->SetRewardDisplays(flight->Rewards());
  dialog->Show(true, flow.IsOverlay);

  // Whoever closes all dialogs closes this one, too; the rewards fly all the same.
  co_await Until([dialog] { return !dialog || dialog->IsTapped(); });
  if (flow.IsOverlay) {  // they go together with the texts, and nobody waits for them
    flight->PlayDisappearAnimation();
    flow.OnClaimed();
  }
  if (dialog) {
    if (!flow.IsOverlay) ModalBackdropService::Instance().FadeOut(0.2f);
    co_await dialog->CreateDisappearSequence();
    if (dialog) dialog->Close();
  }
  if (flow.IsOverlay) co_return;
  co_await flight->PlayCollectAnimation();
  flow.OnClaimed();
}

Task GenericRewardFlowController::Start(RewardDialogBase& dialog, RewardFlow flow) {
  if (flow.ShouldAddDelayedRewards) {
    auto rewards = RewardUtils::AggregateRewardDataList(flow.Rewards);
    for (RewardData& reward : rewards) reward.Amount = ClaimService::Instance().GainOf(flow.Claim, reward);
    DelayedRewardService::Instance().IncreaseDelayedRewards(rewards);
  }
  return ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Play(&dialog, std::move(flow)));
}
Task GenericRewardFlowController::Start(const std::string& dialogPath, RewardFlow flow) {
  auto& dialog = DialogService::Instance().CreateDialog<RewardDialogBase>(dialogPath);
  dialog.Initialize();
  return Start(dialog, std::move(flow));
}
}  // namespace game
