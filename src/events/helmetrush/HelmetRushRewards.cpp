// What the helmet rush pays: the steps of the player's own road, and his rank at the end.
#include <HelmetRush/helmetRushParticipantMeta.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>

#include <algorithm>

#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/events/HelmetRushRecords.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/RewardUtils.h"
#include "system/DeviceUtils.h"
#include "ui/IndicatorView.h"

namespace game {
using enum HelmetRushEventState;

// Gives an empty list for a rank without rewards and when there is no current event, so callers
// need only test for emptiness.
std::vector<RewardData> HelmetRushEventService::RankRewards(int rank) const {
  const auto* event = CurrentEventData();
  return event ? event->RankRewards(rank) : std::vector<RewardData>();
}

// Null if the player has no record or his road is not active, so callers have to check it. The
// segment in the record selects the road.
const PersonalRoad* HelmetRushEventService::Marathon() const {
  const Meta meta = CurrentMeta();
  return meta && meta->IsMarathonActive ? CurrentEventData()->Marathon(meta->Segment) : nullptr;
}
int HelmetRushEventService::ClaimedSteps() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->LastClaimedMarathonStep : 0;
}
int HelmetRushEventService::SeenProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->LastSeenProgress : 0;
}
// What the current progress has earned but not yet been paid for.
std::vector<RewardData> HelmetRushEventService::StepRewards() const {
  const auto* marathon = Marathon();
  return marathon ? StepRewards(CurrentMeta(), marathon->CompletedSteps(CurrentProgress())) : std::vector<RewardData>();
}
std::vector<RewardData> HelmetRushEventService::StepRewards(const Meta& meta, int upToStep) const {
  // Looks up the event by the id in the record, not the current event, so that the rewards belong
  // to the record passed in.
  const Row event = HelmetRushEventDao::Instance().FindByPrimaryKey(meta->Id);
  const auto* marathon = event ? event->Data.As<HelmetRushEventData>().Marathon(meta->Segment) : nullptr;
  std::vector<RewardData> rewards;
  if (!marathon || !meta->IsMarathonActive) return rewards;
  const auto steps = marathon->Steps();
  // With six steps, 2 in the record and a paid claim for step 4, the search runs down from 6,
  // stops at 4 and raises the count to 4.
  int paid = meta->LastClaimedMarathonStep;
  // The server may have forgotten a step that was paid. One claim covers all steps up to its own.
  for (int i = int(steps.size()); i > paid; --i)
    if (StepClaim(meta->Id, i).IsPaid()) paid = i;
  // Step numbers begin at 1 and indices at 0: with 4 paid and upToStep 5, only index 4, the fifth
  // step, is added. The minimum keeps a larger step number within the list.
  for (int i = paid; i < std::min(upToStep, int(steps.size())); ++i)
    std::ranges::copy_if(steps[size_t(i)].Rewards, std::back_inserter(rewards),
                         [](const RewardData& reward) { return !reward.IsNothing(); });
  return rewards;
}
// Hands the list over and leaves it empty, so the same rewards are not shown twice.
std::vector<RewardData> HelmetRushEventService::TakePaidStepRewards() {
  return std::exchange(_paidStepRewards, {});
}

// False means that there was nothing to claim and that neither callback will be called, so the
// caller has to go on by itself. After true, one request covers all steps up to the one reached.
bool HelmetRushEventService::TryClaimSteps(Callback<> onSuccess, Callback<> onFail) {
  const auto* marathon = Marathon();
  const int reached = marathon ? marathon->CompletedSteps(CurrentProgress()) : 0;
  if (reached <= ClaimedSteps()) return false;
  const int eventId = CurrentEventId();
  StateMessage state = CurrentState();
  state.set_lastclaimedmarathonstep(reached);
  const auto pay = [this, eventId, reached, onSuccess] {
    // The event may have changed while the answer was on its way, and then nothing is paid here.
    // The success callback still follows, so that a waiting dialog can go on.
    if (CurrentEventId() == eventId) {
      // The answer to another try may have deleted the note of the claim.
      if (reached > ClaimedSteps()) StepClaim(eventId, reached).Note();
      PaySteps(CurrentMeta(), reached, true);
    }
    Refresh();
    onSuccess();
  };
  SendState(state, {this, pay}, std::move(onFail), {StepClaim(eventId, reached)});
  return true;
}
// Leaves out what an earlier answer has paid already.
void HelmetRushEventService::PaySteps(const Meta& meta, int upToStep, bool isSeen) {
  // Worked out before the grant, because mark raises the claimed step, after which the same
  // question would give an empty list.
  const auto rewards = RewardUtils::AggregateRewardDataList(StepRewards(meta, upToStep));
  const auto mark = [&] {
    // A late answer must not lower the count: if 5 steps are claimed and the answer for 3 arrives,
    // it stays 5.
    meta->LastClaimedMarathonStep = std::max(meta->LastClaimedMarathonStep, upToStep);
    HelmetRushMetaDao::Instance().InsertOrUpdateEntity(meta);
  };
  const bool isPaid =
      StepClaim(meta->Id, upToStep)
          .TryGrant(rewards, mark,
                    {.Reason = ClaimReason{"HelmetRushMarathonClaim", upToStep}, .IsSeenArriving = isSeen});
  // A claim that was already paid grants nothing, but the record still catches up with it. If it
  // is not paid either, the steps stay open for another try.
  if (!isPaid && StepClaim(meta->Id, upToStep).IsPaid()) mark();
  if (isPaid && isSeen) _paidStepRewards.insert(_paidStepRewards.end(), rewards.begin(), rewards.end());
}

void HelmetRushEventService::ClaimRank(const Participants& participants,
                                       Callback<int, const std::vector<RewardData>&> onSuccess, Callback<> onFail) {
  const int eventId = CurrentEventId();
  // The rank can be claimed only while the event waits for it. In any other state the caller gets
  // the failure at once, without a request.
  if (State() != WaitingForClaim) return onFail();
  StateMessage state = CurrentState();
  state.set_isrankrewardclaimed(true);
  // Captures onFail by copy, because the original is moved into SendState below.
  const auto pay = [this, eventId, participants, onSuccess, onFail] {
    const Meta meta = CurrentMeta();
    // The rank belongs to the event of the request, so an answer that finds another record, or
    // none, counts as a failure.
    if (!meta || meta->Id != eventId) return onFail();
    const int rank = meta->Rank;
    if (!meta->IsRankRewardClaimed) RankClaim(eventId).Note();  // as in TryClaimSteps
    const auto rewards = PayRank(meta, true);
    // Sent before ChooseEvent, since it still reads the data of the event that was just paid.
    GameAnalytics::SendHelmetRushClaimData(eventId, CurrentEventData()->Variant(), meta->GroupId, rank,
                                           meta->HelmetProgress, rewards, participants);
    if (rank == 1) AppsFlyerService::Instance().SendEvent({.Name = "helmet_rush_complete"});
    if (auto* displays = MenuDisplayService::Find()) displays->TryDeRegisterDisplay(DisplayType::HelmetRush);
    ChooseEvent();
    Refresh();
    onSuccess(rank, rewards);
  };
  SendState(state, {this, pay}, std::move(onFail), {RankClaim(eventId)});
}
// Returns what has been granted, which is nothing the second time.
std::vector<RewardData> HelmetRushEventService::PayRank(const Meta& meta, bool isSeen) {
  const Row event = HelmetRushEventDao::Instance().FindByPrimaryKey(meta->Id);
  const auto rewards =
      event ? event->Data.As<HelmetRushEventData>().RankRewards(meta->Rank) : std::vector<RewardData>();
  // Handed to TryGrant, and also called below if the claim turns out to be paid already, so that
  // the record agrees with it.
  const auto mark = [&] {
    meta->IsRankRewardClaimed = true;
    HelmetRushMetaDao::Instance().InsertOrUpdateEntity(meta);
  };
  bool isPaid = false;
  HelmetRushMetaDao::Instance().Write([&] {
    isPaid = RankClaim(meta->Id).TryGrant(
        rewards, mark, {.Reason = ClaimReason{"HelmetRushRankClaim", meta->Rank}, .IsSeenArriving = isSeen});
    // The same answer may be the first to tell of the player's last helmets, and after the rank nobody claims their
    // steps.
    const auto* marathon = isPaid && event && meta->IsMarathonActive
                               ? event->Data.As<HelmetRushEventData>().Marathon(meta->Segment)
                               : nullptr;
    // Goes by the progress last synced. With 3 steps claimed and 5 completed by it, steps 4 and 5
    // are paid here. The count stays 0 if the rank was not granted just now.
    const int reached = marathon ? marathon->CompletedSteps(meta->LastSyncedProgress) : 0;
    if (reached <= meta->LastClaimedMarathonStep) return;
    StepClaim(meta->Id, reached).Note();
    // Passed as unseen, so these rewards do not join the list that TakePaidStepRewards hands out.
    PaySteps(meta, reached, false);
  });
  if (!isPaid && RankClaim(meta->Id).IsPaid()) mark();
  return isPaid ? rewards : std::vector<RewardData>();
}

void HelmetRushEventService::OnProgressSeen() {
  // Until the helmets have flown, the tile shows the old rank, so the new one cannot count as
  // seen.
  if (HelmetRushProgressFlowTask::IsWaiting()) return;
  _lastSeenRank = CurrentRank();
  const Meta meta = CurrentMeta();
  // Counts single rewards, not steps: two steps with two rewards each make 4.
  if (meta && NetworkUtils::IsThereConnection()) meta->LastSeenClaimableMarathonRewardCount = int(StepRewards().size());
}
bool HelmetRushEventService::ShouldShowCallToClaim() const {
  const Meta meta = CurrentMeta();
  if (!meta) return false;
  const HelmetRushEventState state = State();
  // A confirmed rank reward is enough by itself. Rewards of steps must also pass the checks below
  // for the connection and the flying helmets.
  if (state == WaitingForClaim && meta->IsClaimabilityConfirmed && !RankRewards(meta->Rank).empty()) return true;
  const int count = int(StepRewards().size());
  if (count == 0 || !NetworkUtils::IsThereConnection() || HelmetRushProgressFlowTask::IsWaiting()) return false;
  // After the race, any unpaid step calls the player. During it, there must be more rewards than
  // he last saw and new progress: 2 seen and 3 now is enough, 3 and 3 is not.
  return state == WaitingForClaim || (state == Playing && meta->LastSeenClaimableMarathonRewardCount < count &&
                                      meta->HelmetProgress != meta->LastSeenProgress);
}
// The first case that fits wins: the invitation, then a rank reward, then rewards of steps, and
// last a result without a prize.
IndicatorData HelmetRushEventService::GetIndicatorData() const {
  const Meta meta = CurrentMeta();
  if (!meta) return IndicatorData::Off();
  const HelmetRushEventState state = State();
  const bool isOver = state == WaitingForClaim;
  const IndicatorState seen = CurrentEvent()->SeenState;
  // Ends when OnJoinDialogShown sets the state to Seen.
  if (state == WaitingForChallengeJoin && seen == IndicatorState::Shown) return IndicatorData::RedExclamation();
  if (isOver && meta->IsClaimabilityConfirmed && !RankRewards(meta->Rank).empty())
    return IndicatorData::GreenExclamation();
  // This is the count stored by OnProgressSeen, not a fresh one. OnInfoDialogShown sets it to 0,
  // which ends this case.
  const int seenCount = meta->LastSeenClaimableMarathonRewardCount;
  if ((isOver || state == Playing) && seenCount > 0 && meta->HelmetProgress != meta->LastSeenProgress &&
      !StepRewards().empty())
    return IndicatorData::GreenCount(seenCount);
  return isOver && meta->IsClaimabilityConfirmed ? IndicatorData::RedExclamation() : IndicatorData::Off();
}

void HelmetRushEventService::OnJoinDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  SetTutorialAsShown();
  Refresh();
}
// Claims the steps reached and marks the progress as seen. Without a record it does nothing, and
// onFail is not called.
void HelmetRushEventService::OnInfoDialogShown(Callback<> onFail) {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  // The dialog shows the rewards when it closes. If it is gone before the answer comes, this task shows them.
  const auto show = [] {
    DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::HelmetRushResult, [] { HelmetRushFlow::ShowPaid(); },
                                 [] { return !HelmetRushEventService::Instance()._paidStepRewards.empty(); });
  };
  // A claim sends the state along, so a separate message is needed only if there is nothing to
  // claim and the server does not know the latest progress.
  if (!TryClaimSteps(show, std::move(onFail)) && meta->HelmetProgress != meta->LastSyncedProgress)
    SendState(CurrentState());
  _wasInfoShown = true;
  meta->HasSeenInfoDialog = true;
  meta->LastSeenClaimableMarathonRewardCount = 0;
  // From here the bar of the road begins the next time, so the growth shown now is not repeated.
  meta->LastSeenProgress = meta->HelmetProgress;
  Store(meta);
  OnResultDialogShown();
}
// Reports the opened dialog to analytics. OnInfoDialogShown ends with it too, so it must also fit
// a race that still goes on.
void HelmetRushEventService::OnResultDialogShown() {
  const auto* event = CurrentEventData();
  if (!event) return;
  std::optional<HelmetRushMarathonInfo> road;
  if (const auto* marathon = Marathon()) {
    // The current step is the one being worked on: with 3 steps completed it is 4, and with all
    // completed it is one more than the total.
    road = {.TotalStepCount = marathon->StepCount(),
            .CurrentStep = marathon->CompletedSteps(CurrentProgress()) + 1,
            .RelativeProgress = marathon->PlaceOf(SeenProgress()).Points,
            .CurrentProgress = CurrentProgress(),
            .SegmentIndex = CurrentMeta()->Segment};
    for (const StepRewardData& each : marathon->Steps()) road->Targets.push_back(each.Target);
  }
  GameAnalytics::SendHelmetRushDialogOpenEvt(CurrentEventId(), event->Variant(), GroupId(), CurrentRank(),
                                             RewardUtils::AggregateRewardDataList(StepRewards()), road);
  SetTutorialAsShown();
}
bool HelmetRushEventService::HasSeenInfoDialog() const {
  const Meta meta = CurrentMeta();
  return meta && meta->HasSeenInfoDialog;
}
// Six completed but unclaimed steps are many, five are not. The answer also makes the bar of the
// road run fast.
bool HelmetRushEventService::HasManySteps() const {
  constexpr int many = 5;
  const auto* marathon = Marathon();
  return marathon && marathon->CompletedSteps(CurrentProgress()) - ClaimedSteps() > many;
}
// Opens by itself at a progress of exactly 1 or when many steps wait, but not again once
// OnInfoDialogShown has set the flag.
bool HelmetRushEventService::ShouldShowInfoByItself() const {
  return !_wasInfoShown && IsPlaying() && NetworkUtils::IsThereConnection() &&
         (CurrentProgress() == 1 || HasManySteps());
}
}  // namespace game
