#include "shop/frenzy/CoinFrenzyFlowTasks.h"

#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "shop/frenzy/CoinFrenzyCommands.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"

namespace game {
using enum CoinFrenzyOfferState;

namespace {
class CoinFrenzyProgressFlowTask final : public EventProgressFlowTask {
 public:
  explicit CoinFrenzyProgressFlowTask(int starCount)
      : EventProgressFlowTask(starCount, MainSceneFlowTaskOrder::CoinFrenzyProgress, DisplayType::CoinFrenzy) {}

 private:
  void OnRunCompleted() override {
    EventProgressFlowTask::OnRunCompleted();
    CoinFrenzyService::Instance().OnStarsArrived();
  }
  void Kill() override {
    EventProgressFlowTask::Kill();
    if (auto* frenzy = CoinFrenzyService::Find()) frenzy->OnStarsArrived();
  }
};

bool IsFirstStepDue(const CoinFrenzyService& frenzy) {
  return frenzy.GetState() == Playing && !frenzy.CurrentMeta()->HasSeenInfoDialog &&
         frenzy.GetCompletedStepCount() > 0 &&
         frenzy.CurrentMeta()->TryCount >= frenzy.CurrentOfferData()->ForceOpenTry;
}
bool AreManyStepsDue(const CoinFrenzyService& frenzy) {
  constexpr int many = 5;
  return frenzy.GetState() == Playing &&
         frenzy.GetCompletedStepCount() - frenzy.GetCompletedStepCount(frenzy.CurrentMeta()->LastSeenProgress) >= many;
}
bool IsResultDue(const CoinFrenzyService& frenzy) {
  return frenzy.GetState() == Completed && !frenzy.CurrentMeta()->HasSeenResultDialog;
}
bool IsClaimDue(const CoinFrenzyService& frenzy) {
  // Before its end is sure, closing the dialog does not end it, and it would open again after the next level.
  return frenzy.GetState() == WaitingForClaim && frenzy.IsSurelyOver() &&
         !SetCoinFrenzyInfoCommand::IsInDoubt(frenzy.CurrentOfferId());
}

struct Popup {
  MainSceneFlowTaskOrder Order;
  bool IsForced;  // the player cannot go on playing before he has seen it
  bool (*IsDue)(const CoinFrenzyService& frenzy);
};
constexpr Popup Popups[] = {{MainSceneFlowTaskOrder::CoinFrenzyInfo, true, IsFirstStepDue},
                            {MainSceneFlowTaskOrder::CoinFrenzyInfo, false, AreManyStepsDue},
                            {MainSceneFlowTaskOrder::CoinFrenzyResult, false, IsResultDue},
                            {MainSceneFlowTaskOrder::CoinFrenzyResult, true, IsClaimDue}};
}  // namespace

void CoinFrenzyFlowTasks::RegisterProgress(int starCount) {
  std::make_shared<CoinFrenzyProgressFlowTask>(starCount)->Register();
}
void CoinFrenzyFlowTasks::RegisterDialog() {
  const auto popup =
      std::ranges::find_if(Popups, [](const Popup& each) { return each.IsDue(CoinFrenzyService::Instance()); });
  if (popup == std::end(Popups)) return;
  const bool isForced = popup->IsForced, isInfo = popup->Order == MainSceneFlowTaskOrder::CoinFrenzyInfo;
  const ShopPlace place{isInfo ? ShopType::ShopDialogFull : ShopType::OfferDialog, ShopTrigger::OfferAutoShow};
  DialogFlowTask::Register(popup->Order, [place] { CoinFrenzyInfoDialog::Open({.Place = place}); },
                           {.Turn = {.DelayBeforeRunSeconds = isInfo ? 1.f : 0.f,
                                     .CanRunAfterPrelevelDialog = isForced,
                                     .CanRunAfterPackJourneyUnlockDialog = isForced},
                            .ShouldLockButtons = isForced,
                            .IsAvailable = [isDue = popup->IsDue] { return isDue(CoinFrenzyService::Instance()); }});
}
}  // namespace game
