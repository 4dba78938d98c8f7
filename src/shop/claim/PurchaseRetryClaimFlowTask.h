#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "player/RewardData.h"

namespace game {
// Tells at home that something has arrived which the player had paid for earlier. It is already granted.
class PurchaseRetryClaimFlowTask final : public BaseMainSceneFlowTask {
 public:
  PurchaseRetryClaimFlowTask(std::string transactionId, std::vector<RewardData> rewards);
  bool Equals(const FlowTask& other) const override;
  bool ShouldLockButtons() override { return true; }
  Routine Run() override;
  void Kill() override;

 private:
  const std::string _transactionId;
  const std::vector<RewardData> _rewards;
};
}  // namespace game
