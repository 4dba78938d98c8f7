#include "shop/claim/PurchaseRetryClaimFlowTask.h"

#include "mainscene/rewards/ShopClaimAnimation.h"
#include "player/DelayedRewardService.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
PurchaseRetryClaimFlowTask::PurchaseRetryClaimFlowTask(std::string transactionId, std::vector<RewardData> rewards)
    : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::PurchaseRetryClaim, {.DelayBeforeRunSeconds = 1}),
      _transactionId(std::move(transactionId)),
      _rewards(std::move(rewards)) {}

bool PurchaseRetryClaimFlowTask::Equals(const FlowTask& other) const {
  const auto* purchase = dynamic_cast<const PurchaseRetryClaimFlowTask*>(&other);
  return purchase && purchase->_transactionId == _transactionId;
}

Routine PurchaseRetryClaimFlowTask::Run() {
  PurchaseResultDialog::Open(PurchaseResultDialog::State::Retry, ShopPackageType::Bundle, 0, {});
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  if (!_rewards.empty()) co_await ShopClaimAnimation::Play(_rewards);
}
// Counters must not wait for rewards that will not fly any more.
void PurchaseRetryClaimFlowTask::Kill() {
  BaseMainSceneFlowTask::Kill();
  auto* delayed = DelayedRewardService::Find();
  for (const RewardData& reward : _rewards)
    if (delayed) delayed->ClearDelayedReward(reward.RewardType);
}
}  // namespace game
