// What the item hunt asks of the server, and what it makes of the answers.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/itemhunt/ItemHuntCommands.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntFlowTasks.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum ItemHuntStatus;

namespace {
// Callers bring their own list of meanings because the answers do not share one: in the claim's
// list Refused comes second, in the info's list NotJoined does.
ItemHuntStatus Read(const char* command, int status, std::initializer_list<ItemHuntStatus> meanings) {
  return ReadStatus(LogTag::ItemHunt, command, status, meanings);
}
}  // namespace

// Sends nothing outside WaitingForJoin, so Take can call it after a NotJoined without looking at
// the state first.
void ItemHuntEventService::TryJoin() {
  if (State() == ItemHuntState::WaitingForJoin)
    GameBackendService::Instance().Send(std::make_shared<JoinItemHuntCommand>(CurrentEventId()));
}
// A join that worked reads as Joined, not Success. Take therefore goes to TakeOver, and the
// server's record replaces ours.
void ItemHuntEventService::OnJoined(const pb::JoinItemHuntResponseMessage& answer) {
  Take(Read("Item Hunt join", answer.status(), {Joined, Refused}), answer);
}
void ItemHuntEventService::OnChallengeJoined(const pb::JoinItemHuntChallengeResponseMessage& answer) {
  const auto status = Read("Item Hunt join challenge", answer.status(),
                           {Success, Refused, Refused, NeedEventFullSync, NeedSync, Refused});
  // After a demand for a sync the record has been taken over, but Take still returns false. Then
  // neither the analytics nor the tutorial hears of a join.
  if (!Take(status, answer)) return;
  if (!CurrentMeta()->IsJoinedToChallenge)
    return LogManager::LogError(LogTag::ItemHunt, "The player has joined a challenge, and his record does not say so");
  GameAnalytics::SendItemHuntEnter(Summary());
  if (ShouldShowTutorial())
    MainSceneTutorialService::RegisterEventTutorial(EventType::ItemHunt);
  else if (IsPlaying() && NetworkUtils::IsThereConnection())
    ItemHuntFlow::RegisterChallengeJoin();
}
// The result of Take is dropped: the work lies in what Take does to the record, such as the new
// sync id and LastSyncedProgress.
void ItemHuntEventService::OnStateStored(const pb::SetItemHuntStateResponseMessage& answer) {
  Take(Read("Item Hunt set state", answer.status(), {Success, Refused, NeedEventFullSync, NeedSync, Refused}), answer);
}

// Builds the question without sending it. AskAnew sends it at once, AddFocusInCommands puts it
// into the caller's list.
std::shared_ptr<Command> ItemHuntEventService::InfoCommand(bool withParticipants, Callback<> onSuccess,
                                                           Callback<> onFail) {
  // Fixed when the question is built, not when the answer comes. A list asked for while the hunt
  // still ran is not marked final, even if the hunt ends in between.
  const bool isOver = State() == ItemHuntState::WaitingForClaim;
  const auto take = [this, isOver, onSuccess, onFail](const pb::GetItemHuntInfoResponseMessage& answer) {
    // Noted before Take, which can remove the event or choose another. The list is then dropped
    // below, as it belongs to the event that was asked about. An empty list leaves the earlier one
    // in place.
    const int eventId = CurrentEventId();
    if (!Take(Read("Item Hunt get info", answer.status(), {Success, NotJoined, NeedEventFullSync, NeedSync}), answer))
      return onFail();
    if (CurrentEventId() == eventId && !answer.participants().empty()) {
      _participants = std::make_shared<Participants>(answer.participants().begin(), answer.participants().end());
      _participantsTime = TimeService::Instance().CurrentTimeInSeconds();
      _areParticipantsFinal = isOver;
      FindRank();
    }
    onSuccess();
  };
  // The lambda has its own copy of onFail by now, so it can be moved here. It serves both a
  // question that fails and an answer that Take turns down.
  return std::make_shared<GetItemHuntInfoCommand>(CurrentEventId(), withParticipants,
                                                  GetItemHuntInfoCommand::Reply(this, take), std::move(onFail));
}
void ItemHuntEventService::AskAnew() {
  ForgetParticipants();
  if (CurrentEvent()) GameBackendService::Instance().Send(InfoCommand(false, {}, {}));
}
// The record is asked for on each call in these two states, the longer list of participants only
// when ours is stale.
void ItemHuntEventService::AddFocusInCommands(CommandList& commands) {
  const ItemHuntState state = State();
  if (state == ItemHuntState::Playing || state == ItemHuntState::WaitingForClaim)
    commands.push_back(InfoCommand(IsListStale(), {}, {}));
}

// Protobuf gives a default message for a field that is not set, which would look like a record
// full of zeros. A null pointer keeps the two cases apart.
template <class Answer>
bool ItemHuntEventService::Take(ItemHuntStatus status, const Answer& answer) {
  return Take(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid());
}
// The answers handled here come through this method. Refused changes nothing, NotJoined may lead
// to a new join, and the rest bring a record. The result is true for Success and Joined.
bool ItemHuntEventService::Take(ItemHuntStatus status, const Info* info, int syncId) {
  if (status == Refused) return false;
  const Meta meta = CurrentMeta();
  if (status == NotJoined) {
    // An event that is over, and that the server has forgotten, must not stand in the way of the next one.
    if (meta && RemainingTime() <= 0) {
      ItemHuntMetaDao::Instance().RemoveEntry(meta->Id);
      ChooseEvent();
    }
    // Comes after ChooseEvent, so that the join is for the event chosen just now, if that one
    // waits for it.
    TryJoin();
    return false;
  }
  // Both branches below read info without a check, so this test has to come before them.
  if (!CanTakeRecord(status, info)) return false;
  // With Success our own counts stay, and only the server's part is taken. Joined, NeedSync and
  // NeedEventFullSync replace the counts too.
  if (status == Success)
    Follow(meta, *info, syncId);
  else
    TakeOver(*info, syncId);
  Refresh();
  // TakeOver writes to the event that the record names, which need not be the current one, so the
  // choice is made again.
  if (status == NeedSync || status == NeedEventFullSync) ChooseEvent();
  return status == Success || status == Joined;
}

void ItemHuntEventService::OnClaimed(const pb::ClaimItemHuntResponseMessage& answer, int eventId,
                                     const Callback<int, const std::vector<RewardData>&>& onSuccess,
                                     const Callback<>& onFail) {
  const ItemHuntStatus status =
      Read("Item Hunt claim", answer.status(), {Success, Refused, NeedEventFullSync, NeedSync});
  const Meta meta = CurrentMeta();
  // An answer may come after the current event has changed. Our record and the server's must both
  // be of the event that the claim was for.
  const bool isOwn = meta && meta->Id == eventId && answer.has_infometa() && answer.infometa().eventid() == eventId;
  // A demand for a sync can still end in payment: with a finished record it goes on below like a
  // Success, with an unfinished one it fails.
  const bool isKnown = isOwn && status != Refused;
  const ServerClaim claim = RankClaim(eventId);
  // If the server asks for a sync, an earlier try may have arrived and its answer got lost, or another device was
  // faster.
  if (!isKnown || (status != Success && !answer.infometa().isfinished())) {
    Take(status, answer);
    // Only the server's record tells whether the prize was claimed. Without one the claim waits for the next record.
    claim.OnEnded(!isKnown);
    if (isKnown) claim.OnUnclaimed();
    return onFail();
  }
  const int rank = FindRank();
  // The answer to another try may have deleted the note of the claim.
  if (status == Success) rank > 0 ? claim.Note() : claim.OnEnded(true);
  const ItemHuntInfo summary = Summary();
  // Stands before Take. Otherwise Follow could find a finished record that is not yet marked here,
  // pay the rank itself, and hand the rewards to ItemHuntFlow and not to onSuccess.
  const auto rewards = PayRank(meta);
  if (meta->IsJoinedToChallenge)
    GameAnalytics::SendItemHuntResult(summary, rewards, _participants ? *_participants : Participants());
  Take(status, answer);
  if (auto* displays = MenuDisplayService::Find()) displays->TryDeRegisterDisplay(DisplayType::ItemHunt);
  ChooseEvent();
  onSuccess(rank, rewards);
}

// Takes over what only the server knows. It has heard of all that the game has counted. A prize that was paid stays
// paid.
void ItemHuntEventService::Follow(const Meta& meta, const Info& info, int syncId) {
  ItemHuntMetaDao::Instance().Write([&] {
    meta->SyncId = syncId;
    meta->IsJoinedToChallenge = info.isjoinedtochallenge();
    meta->GroupId = info.groupid();
    // The server now knows both counts: 40 boosted and 25 others make 65 synced. TakeOver must
    // have set them before it comes here.
    meta->LastSyncedProgress = meta->BoostedProgress + meta->NonBoostedProgress;
    // The server calls the event finished and we do not, so the prize is paid now. It is
    // registered with the flow only if there is something to show.
    if (info.isfinished() && !meta->IsFinished)
      if (const auto rewards = PayRank(meta); !rewards.empty()) ItemHuntFlow::RegisterPaid(meta->LastSeenRank, rewards);
    ItemHuntMetaDao::Instance().InsertOrUpdateEntity(meta);
  });
}
// Replaces our record with the server's.
void ItemHuntEventService::TakeOver(const Info& info, int syncId) {
  const int eventId = int(info.eventid());
  // A known record is changed in place, and what is not set here, such as IsFinished, keeps its
  // value. Follow relies on that to tell whether the prize is still to be paid.
  const Meta known = ItemHuntMetaDao::Instance().GetMetaEntity(eventId);
  const Meta meta = known ? known : std::make_shared<ItemHuntMetaEntity>(ItemHuntMetaEntity{.Id = eventId});
  meta->BoostedProgress = SaneCount(info.boostedprogress());
  meta->NonBoostedProgress = SaneCount(info.nonboostedprogress());
  meta->CollectedItemCount = SaneCount(info.collecteditemcount());
  meta->TotalBoostBarProgress = SaneCount(info.totalboostbarprogress());
  meta->BoostEndTime = info.boostendtime();
  meta->IsWaitingForFingerTutorial = info.iswaitingforfingertutorial();
  meta->IsWaitingForBoostModeTutorial = info.iswaitingforboostmodetutorial();
  meta->IsWaitingForGameplayTutorial = info.iswaitingforgameplaytutorial();
  // Last, because it sums up the counts set above and stores the record. Until then a new record
  // exists in memory only.
  Follow(meta, info, syncId);
}
}  // namespace game
