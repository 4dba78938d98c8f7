// What the season pass gives: rewards on the way, the premium pass, and all that is left at its end.
#include <algorithm>

#include "analytics/attribution/AppsFlyerService.h"
#include "collection/packs/PackShow.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/PremiumPass.h"
#include "player/RewardUtils.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/pass/RivetPassAnalytics.h"
#include "shop/pass/RivetPassCommands.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassFinishedDialog.h"
#include "shop/pass/RivetPassFlowTasks.h"
#include "shop/pass/RivetPassInfoDialog.h"
#include "shop/pass/RivetPassJoinDialog.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
using enum RivetPassEventState;

namespace {
// For statistics.
constexpr const char *FreeClaim = "RivetPassRewardClaimFree", *PremiumClaim = "RivetPassRewardClaimPremium";

// The reward flow shows the card packs of one path. Those of the other path are shown after it.
Routine OpenOtherPacks() {
  // Claim gives the same two names as its reasons, so packs are looked up here by the path they
  // came from.
  for (const char* claim : {FreeClaim, PremiumClaim})
    co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened(claim), Vec3(0));
}
}  // namespace

// Without a record there is no premium pass; the queries below treat a missing record as "nothing
// claimed" in the same way.
bool RivetPassEventService::IsPremium() const {
  const Record record = CurrentMeta();
  return record && record->IsPremium;
}
bool RivetPassEventService::IsRewardClaimed(PassPathType path, int index) const {
  const Record record = CurrentMeta();
  return record && record->GetClaimState(path, index);
}
bool RivetPassEventService::IsAnyRewardClaimed() const {
  const Record record = CurrentMeta();
  return record && (record->FreeClaimStates != 0 || record->PremiumClaimStates != 0);
}
// Counts for the `progress` of the caller, which may differ from the one in the record.
int RivetPassEventService::GetUnclaimedRewardCount(int progress) const {
  const Record record = CurrentMeta();
  return record ? int(Data().Unclaimed(*record, progress, record->IsPremium).size()) : 0;
}

// Returns what was claimed, or an empty list if nothing was: without a record, while a command for
// this pass is in doubt, or if the place is not among the unclaimed ones for the recorded progress
// and premium state. Callers need not check these themselves.
std::vector<RewardData> RivetPassEventService::ClaimReward(PassPathType path, int index) {
  const Record record = CurrentMeta();
  if (!record || SetPassStateCommand::IsInDoubt(record->Id)) return {};
  const RivetPassData::RewardPlace place{path, index};
  if (!std::ranges::count(Data().Unclaimed(*record, record->TotalProgress, record->IsPremium), place)) return {};
  std::vector<RewardData> rewards = Data().Reward(path, index).Rewards;
  // The claim and its StoreAndSend belong to one Write; Refresh and the listeners follow after it.
  RivetPassMetaDao::Instance().Write([&] {
    Claim(place);
    StoreAndSend(record);
  });
  Refresh();
  OnCurrentEventChanged();
  return rewards;
}
// Claims a single place without checking it. ClaimReward and FinishPass take their places from
// Unclaimed, call this inside their Write, and do the StoreAndSend themselves.
void RivetPassEventService::Claim(const RivetPassData::RewardPlace& place) {
  const auto& [path, index] = place;
  const Record record = CurrentMeta();
  const auto& rewards = Data().Reward(path, index).Rewards;
  const bool isFree = path == PassPathType::Free;
  const std::string reason = isFree ? FreeClaim : PremiumClaim;
  // Handed to the claim service together with the rewards instead of being run here, so the place
  // is marked as part of that claim.
  const auto mark = [&] {
    record->SetClaimState(path, index, true);
    RivetPassMetaDao::Instance().UpdateEntity(record);
  };
  // The limit of boosters does not hold for rewards that were paid for.
  ClaimService::Instance().ClaimRewards(
      rewards, mark, {.Reason = ClaimReason{reason, index + 1}, .Forced = !isFree, .IsSeenArriving = true});
  // Looks at _claimed before the new rewards join it, so the order of these two lines matters. The
  // reason follows the latest claim until a pack or wildcard is in the list, and then stays.
  // Example: free coins, a premium pack, free coins again give the free reason, then the premium
  // one, which remains.
  if (_claimReason.empty() || !RewardUtils::DoesRewardListContainPackOrWildcard(_claimed)) _claimReason = reason;
  std::ranges::remove_copy_if(rewards, std::back_inserter(_claimed), &RewardData::IsNothing);

  // The step is counted along the whole road: with 30 normal steps, extra reward 2 is sent as step
  // 32.
  const int step = path == PassPathType::Extra ? index + Data().NormalStepCount() : index;
  GameAnalytics::SendRivetPassStepClaimData(GetRivetPassInfo(), step, path, rewards);
  // Holds for the last free reward, which is index 29 if there are 30 normal steps.
  if (isFree && index + 1 == Data().NormalStepCount())
    AppsFlyerService::Instance().SendEvent({.Name = "rivet_pass_stage_30_complete"});
}
// Claims all that is still open at the end of the pass. In another state, or while a command is in
// doubt, it does nothing and can be called again later.
void RivetPassEventService::FinishPass() {
  if (GetState() != WaitingForFinishedDialog || SetPassStateCommand::IsInDoubt(_passId)) return;
  const Record record = CurrentMeta();
  RivetPassMetaDao::Instance().Write([&] {
    // The places are listed once before the first claim, and one StoreAndSend after the loop
    // covers them all.
    for (const auto& place : Data().Unclaimed(*record, record->TotalProgress, record->IsPremium)) Claim(place);
    StoreAndSend(record);
  });
  ChoosePass();
}
// Shows in one flow what Claim has gathered since the last call. List and reason are moved out, so
// a second call without new claims returns at once and the next claim sets its reason afresh.
void RivetPassEventService::ShowClaimedRewards(const std::string& dialog) {
  if (_claimed.empty()) return;
  const auto openOthers = [] {
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, OpenOtherPacks());
  };
  GenericRewardFlowController::Start(
      dialog,
      {.Rewards = std::exchange(_claimed, {}), .Claim = std::exchange(_claimReason, {}), .OnClaimed = openOthers});
}
void RivetPassEventService::ShowFinishedDialog() {
  if (GetState() != WaitingForFinishedDialog) return;
  if (SetPassStateCommand::IsInDoubt(_passId))
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
  DialogService::Instance().OpenDialog<RivetPassFinishedDialog>(Protoforms().FinishedDialog);
}

bool RivetPassEventService::ShouldShowPurchaseEntry() {
  return IsRunning() && !IsPremium();
}
// The record of the running pass, unless its premium pass is bought already; else of the last joined one, if its golden
// side still brings something. If the server has not said yet that the player takes part, the purchase makes a record.
auto RivetPassEventService::RecordToActivate() const -> Record {
  auto& records = RivetPassMetaDao::Instance();
  if (const Pass running = RivetPassEventDao::Instance().GetActiveEntry()) {
    const Record record = records.GetMetaEntity(running->Id);
    // This new record is not stored here. ActivatePremiumPass fills in the premium state first and
    // then passes it to StoreAndSend.
    if (!record)
      return std::make_shared<RivetPassMetaEntity>(
          RivetPassMetaEntity{.Id = running->Id, .LastDialogSeenLevel = InventoryService::Instance().CurrentLevel()});
    if (!record->IsPremium) return record;
  }
  // Also reached if the running pass is premium already. If that is the latest joined one too, the
  // result is null, and nothing can be activated twice.
  const Record newest = records.GetLatestJoinedEntry();
  const Pass pass = newest ? RivetPassEventDao::Instance().FindByPrimaryKey(newest->Id) : nullptr;
  if (!pass || newest->IsPremium) return nullptr;
  // Asked with `true`, as if the pass were bought, to learn what the purchase would open up.
  const auto left = pass->Data.As<RivetPassData>().Unclaimed(*newest, newest->TotalProgress, true);
  // Premium place 0 does not count, because the activation marks it as claimed itself. If it is
  // the only one left, there is nothing to sell.
  const auto isGolden = [](const RivetPassData::RewardPlace& place) {
    return place.Path == PassPathType::Extra || (place.Path == PassPathType::Premium && place.Index > 0);
  };
  return std::ranges::any_of(left, isGolden) ? newest : nullptr;
}
// Turns a finished purchase, or a restored one, into a premium record. False means that no record
// could take it, and nothing has been changed.
bool RivetPassEventService::ActivatePremiumPass() {
  const Record record = RecordToActivate();
  if (!record) {
    LogManager::LogWarning(LogTag::RivetPass, "{}",
                           IsPremium() ? "Rivet Pass already purchased! Cancelling restore flow."
                                       : "Rivet Pass meta is null after purchase! Something went terribly wrong...");
    return false;
  }
  const bool isInLevel = ScopeManager::Instance().IsScopeActive(ServiceScopeType::GameplayScope);
  record->IsPremium = true;
  // Set directly and not through Claim, so place 0 does not turn up as a reward to be claimed.
  record->SetClaimState(PassPathType::Premium, 0, true);
  // Both values make ShouldShowActivation true; ShowInfoDialog sets the state back to NotRequired.
  record->PassActivationAnimationState =
      isInLevel ? PassActivationAnimationState::Gameplay : PassActivationAnimationState::ShouldShow;
  StoreAndSend(record);
  // The premium pass raises the number of lives, and the player gets the new ones at once.
  if (PremiumPass::IsActive()) LifeService::Instance().IncreaseToMaximumLives([] {});
  // Listeners may write something themselves, so they are told after the write of the purchase.
  const auto tell = [this] {
    // The activated record may belong to another pass than the current one, so the pass is chosen
    // anew before the state is asked for below.
    ChoosePass();
    SetEventIndicatorState(IndicatorState::Seen);
    PremiumPass::Instance().Changed();
    RivetPassFlowTasks::RegisterActivation();
    if (GetState() == WaitingForFinishedDialog) RivetPassFlowTasks::RegisterFinished();
    if (BasePurchaseFlowController::IsRunning()) return;  // it reports where the pass was bought
    LogManager::LogInfo(LogTag::RivetPass, "Rivet Pass purchase restored. Activating Rivet Pass.");
    GameAnalytics::SendRivetPassActivateData(GetRivetPassInfo(), "Restore");
  };
  ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, WaitAndInvoke({this, tell}, 0));
  return true;
}
// Once the time of the pass is over, a pending activation is no longer shown.
bool RivetPassEventService::ShouldShowActivation() const {
  const Record record = CurrentMeta();
  return record && RemainingTime() > 0 &&
         record->PassActivationAnimationState != PassActivationAnimationState::NotRequired;
}

void RivetPassEventService::ShowJoinDialog() {
  DialogService::Instance().OpenDialog<RivetPassJoinDialog>(Protoforms().JoinPopUp);
}
void RivetPassEventService::ShowThreeStepTutorial() const {
  DialogService::Instance().OpenDialog<GenericStepTutorialDialog>(Protoforms().ThreeStepTutorial);
}
void RivetPassEventService::ShowInfoDialog(RivetPassInfoDialogOpenReason reason) {
  const Record record = CurrentMeta();
  if (!record) return;
  DialogService::Instance().OpenDialog<RivetPassInfoDialog>(Protoforms().MainDialog, reason);
  _didSeeInfoDialog = true;
  // Comes after OpenDialog, so that a dialog that asks for the activation while it opens still
  // finds it pending.
  if (ShouldShowActivation()) {
    record->PassActivationAnimationState = PassActivationAnimationState::NotRequired;
    RivetPassMetaDao::Instance().UpdateEntity(record);
    // The counter shows the new lives from now on, also if the player has not seen the three gifts yet.
    DelayedRewardService::Instance().ClearDelayedReward(InventoryType::Life);
  }
  GameAnalytics::SendRivetPassDialogOpenData(GetRivetPassInfo());
  OnInfoDialogShown();
}
void RivetPassEventService::OnProgressSeen() {
  const Record record = CurrentMeta();
  if (!record) return;
  record->LastSeenProgress = record->TotalProgress;
  record->LastDialogSeenLevel = InventoryService::Instance().CurrentLevel();
  // With 30 normal steps, a progress on step 32 gives 2. On the normal road the difference is
  // negative, and 0 is stored.
  record->LastSeenTargetExtraRewardIndex =
      std::max(Data().PlaceOf(record->TotalProgress).Step - Data().NormalStepCount(), 0);
  RivetPassMetaDao::Instance().UpdateEntity(record);
}
void RivetPassEventService::CountAutomaticShow() {
  const Record record = CurrentMeta();
  if (!record) return;
  ++record->AutoShownDialogCount;
  RivetPassMetaDao::Instance().UpdateEntity(record);
}
// Works once for each time the flag is set: it is cleared here, and further calls return before
// they write or refresh.
void RivetPassEventService::OnInfoDialogExplained() {
  const Record record = CurrentMeta();
  if (!record || !record->IsWaitingForTutorial) return;
  record->IsWaitingForTutorial = false;
  RivetPassMetaDao::Instance().UpdateEntity(record);
  Refresh();
}
}  // namespace game
