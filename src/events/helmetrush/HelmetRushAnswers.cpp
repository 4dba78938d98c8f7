// What the helmet rush asks of the server, and what it makes of the answers.
#include <algorithm>

#include "analytics/events/HelmetRushRecords.h"
#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/helmetrush/HelmetRushCommands.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"

namespace game {
using enum HelmetRushStatus;

namespace {
// Saves the StatusOf overloads from repeating the log tag. Each of them passes the meanings that
// its own answer can have.
HelmetRushStatus Read(const char* command, int status, std::initializer_list<HelmetRushStatus> meanings) {
  return ReadStatus(LogTag::HelmetRush, command, status, meanings);
}
HelmetRushStatus StatusOf(const pb::GetHelmetRushInfoResponseMessage& answer) {
  // An event that is over, and that the server has forgotten, must not stand in the way of the next one.
  const auto& event = HelmetRushEventService::Instance();
  // NotJoined makes Take remove the record and choose an event anew, whereas Refused would leave
  // everything as it is.
  const bool isOver = event.CurrentMeta() && event.RemainingTime() <= 0;
  return Read("helmet rush get info", answer.status(),
              {Success, isOver ? NotJoined : Refused, NeedEventFullSync, NeedSync});
}
HelmetRushStatus StatusOf(const pb::JoinHelmetRushResponseMessage& answer) {
  // Joined, unlike Success, sends Take to TakeOver, which creates the record if there is none yet.
  return Read("helmet rush join", answer.status(), {Joined, Refused});
}
HelmetRushStatus StatusOf(const pb::SetHelmetRushStateResponseMessage& answer) {
  return Read("helmet rush set", answer.status(), {Success, JoinChallenge, NotJoined, NeedEventFullSync, NeedSync});
}
}  // namespace

void HelmetRushEventService::TryJoin() {
  // Nothing is stored here before the answer. Take writes the record when the server has agreed.
  if (State() != HelmetRushEventState::WaitingForJoin) return;
  const auto take = [this](const pb::JoinHelmetRushResponseMessage& answer) { Take(answer); };
  GameBackendService::Instance().Send(
      std::make_shared<JoinHelmetRushCommand>(CurrentEventId(), CurrentEventData()->IsMarathonActive(),
                                              JoinHelmetRushCommand::Reply(this, take), Callback<>()));
}

// The answer is stored first, then passed to `onReceived`, so the callback already finds the new
// record. `onFail` is called both when the command fails and when Take returns false.
std::shared_ptr<Command> HelmetRushEventService::InfoCommand(bool withParticipants,
                                                             Callback<const Participants&> onReceived,
                                                             Callback<> onFail) {
  const auto take = [this, onReceived, onFail](const pb::GetHelmetRushInfoResponseMessage& answer) {
    if (!Take(answer)) return onFail();
    const Participants participants(answer.participants().begin(), answer.participants().end());
    onReceived(participants);
    // While a progress task is waiting, the older rank is kept. Take has refreshed already, but
    // before this change, hence the second Refresh below.
    if (!HelmetRushProgressFlowTask::IsWaiting()) _lastSeenRank = CurrentRank();
    Refresh();
  };
  return std::make_shared<GetHelmetRushInfoCommand>(CurrentEventId(), withParticipants,
                                                    GetHelmetRushInfoCommand::Reply(this, take), onFail);
}
void HelmetRushEventService::AskForInfo() {
  // An id of 0 means that there is no event to ask about.
  if (CurrentEventId() != 0) GameBackendService::Instance().Send(InfoCommand(false, {}, {}));
}

void HelmetRushEventService::AddHomeCommands(CommandList& commands) {
  const HelmetRushEventState state = State();
  // AddFocusInCommands adds nothing in this state, so at most one question goes out.
  if (state == HelmetRushEventState::WaitingForChallengeJoin) commands.push_back(InfoCommand(false, {}, {}));
  AddFocusInCommands(commands);
}
// Once the time is over, the standings change no more. So they are fetched before the player wants to see them.
void HelmetRushEventService::AddFocusInCommands(CommandList& commands) {
  const HelmetRushEventState state = State();
  const bool isOver = state == HelmetRushEventState::WaitingForClaim;
  if (state != HelmetRushEventState::Playing && !isOver) return;
  // The state is checked again because time passes before the answer comes. An empty list is not
  // kept, so the next focus asks for it once more.
  const auto keep = [this](const Participants& participants) {
    if (State() == HelmetRushEventState::WaitingForClaim && !participants.empty())
      _participants = std::make_shared<Participants>(participants);
  };
  // The full list is requested only after the end, and only until one is stored. During play the
  // player's own standing is enough.
  commands.push_back(InfoCommand(isOver && !_participants, {this, keep}, {}));
}
void HelmetRushEventService::GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail) {
  // The stored list serves one call and is dropped even if the state no longer fits. The next call
  // asks the server.
  if (const auto known = std::exchange(_participants, nullptr);
      known && State() == HelmetRushEventState::WaitingForClaim)
    return onReceived(*known);
  GameBackendService::Instance().Send(InfoCommand(true, std::move(onReceived), std::move(onFail)));
}

// -1 means that no sync id is known, both in the records and as the result.
int HelmetRushEventService::GetMostRecentSyncId(int eventId) const {
  if (const Meta current = CurrentMeta(); current && current->SyncId != -1) return current->SyncId;
  const Meta meta = HelmetRushMetaDao::Instance().GetMetaEntity(eventId);
  return meta ? meta->SyncId : -1;
}

// Without a record the message stays empty, with event id 0.
pb::SetHelmetRushStateMessage HelmetRushEventService::CurrentState() const {
  StateMessage state;
  const Meta meta = CurrentMeta();
  if (!meta) return state;
  state.set_eventid(meta->Id);
  state.set_progress(meta->HelmetProgress);
  state.set_levelwinstreak(meta->WinStreak);
  state.set_isrankrewardclaimed(meta->IsRankRewardClaimed);
  state.set_lastclaimedmarathonstep(meta->LastClaimedMarathonStep);
  state.set_iswaitingforfingertutorial(IsLessonWaiting(*meta));
  state.set_iswaitingformarathontutorial(meta->IsWaitingMarathonTutorial);
  return state;
}
// Each claim is marked as asked before the message goes out, and the answer then ends it with true
// or false.
void HelmetRushEventService::SendState(const StateMessage& state, Callback<> onSuccess, Callback<> onFail,
                                       const std::vector<ServerClaim>& claims) {
  for (const ServerClaim& claim : claims) claim.Ask();
  using Answer = pb::SetHelmetRushStateResponseMessage;
  // The event id is captured from the message, since another event may be current by the time the
  // answer comes.
  const auto take = [this, onSuccess, onFail, claims, eventId = state.eventid()](const Answer& answer) {
    const HelmetRushStatus status = StatusOf(answer);
    // If the answer has a record, it tells whether an earlier try has arrived, or another device was faster. Otherwise
    // a later answer will tell.
    const bool isKnown = answer.infometa().eventid() == eventId;
    // A NeedSync with this event's record ends the claims as unpaid, because that record shows
    // what the server has counted. A NeedSync without one proves nothing, so the claims end as if
    // agreed.
    const bool mayBePaid = status == Success || status == JoinChallenge || !isKnown;
    if (mayBePaid)
      for (const ServerClaim& claim : claims) claim.OnEnded(true);
    if (Take(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid())) return onSuccess();
    if (!mayBePaid)
      for (const ServerClaim& claim : claims) {
        // Claims are undone only after Take has dealt with the server's record.
        claim.OnEnded(false);
        claim.OnUnclaimed();
      }
    onFail();
  };
  GameBackendService::Instance().Send(
      std::make_shared<SetHelmetRushStateCommand>(state, SetHelmetRushStateCommand::Reply(this, take), onFail, claims));
}

template <class Answer>
bool HelmetRushEventService::Take(const Answer& answer) {
  // A missing record is passed as null, so that it can't be mistaken for one full of zeros.
  return Take(StatusOf(answer), answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid());
}
// The result tells whether the server agreed, not whether something changed: after NeedSync the
// record may be taken over, and the result is still false.
bool HelmetRushEventService::Take(HelmetRushStatus status, const Info* info, int syncId) {
  const Meta meta = CurrentMeta();
  if (status == Refused) return false;
  // The answer that first told of the player's group may have got lost.
  if (status == Success && meta && !meta->IsJoinedToChallenge && info && info->progress() > 0) status = JoinChallenge;
  if (status == NotJoined) {  // the player will join again, and start anew
    LogManager::LogWarning(LogTag::HelmetRush, "User tried to set without joining helmet rush.");
    if (meta) HelmetRushMetaDao::Instance().RemoveEntry(meta->Id);
    ChooseEvent();
    Refresh();
    return false;
  }
  // The code below dereferences `info`, and for Success `meta` too, so this check has to rule out
  // null for both.
  if (!CanTakeRecord(status, info)) return false;
  if (status == Success) {
    // Success leaves the player's own progress and claims alone, as they may be ahead of what the
    // server has counted.
    Follow(*meta, *info, syncId);
    HelmetRushMetaDao::Instance().UpdateEntity(meta);
  } else {
    // The other statuses replace the record or create it, so the current event must be chosen
    // again.
    TakeOver(*info, syncId);
    ChooseEvent();
  }
  if (const auto* event = CurrentEventData(); event && status == JoinChallenge)
    GameAnalytics::SendHelmetRushEnterData(CurrentEventId(), event->Variant(), GroupId());
  Refresh();
  return status == Success || status == Joined || status == JoinChallenge;
}

// Takes over what only the server knows.
void HelmetRushEventService::Follow(HelmetRushMetaEntity& meta, const Info& info, int syncId) {
  meta.Rank = SaneCount(info.rank());
  meta.Segment = info.segmentindex();
  meta.GroupId = info.groupid();
  meta.LastSyncedProgress = SaneCount(info.progress());
  // The first helmets bring the player into a group, so any progress the server knows of means
  // that he has joined.
  meta.IsJoinedToChallenge = meta.LastSyncedProgress > 0;
  meta.SyncId = syncId;
  const Row event = HelmetRushEventDao::Instance().FindByPrimaryKey(meta.Id);
  const bool isOver = event && event->FinishTime <= TimeService::Instance().CurrentTimeInSeconds();
  // Once confirmed, this stays so. It takes an answer that arrives after the finish time, for a
  // player who has joined.
  meta.IsClaimabilityConfirmed = meta.IsClaimabilityConfirmed || (isOver && meta.IsJoinedToChallenge);
}
// Replaces our record with the server's. Prizes that it shows as claimed, but whose answer got lost, are paid now.
void HelmetRushEventService::TakeOver(const Info& info, int syncId) {
  const int eventId = int(info.eventid());
  const Meta known = HelmetRushMetaDao::Instance().GetMetaEntity(eventId);
  const Meta meta = known ? known : std::make_shared<HelmetRushMetaEntity>(HelmetRushMetaEntity{.Id = eventId});
  // The payments and the record that marks them as claimed belong to the same Write.
  HelmetRushMetaDao::Instance().Write([&] {
    Follow(*meta, info, syncId);
    meta->IsMarathonActive = info.ismarathonactive();
    meta->HelmetProgress = meta->LastSyncedProgress;
    meta->WinStreak = SaneCount(info.levelwinstreak());
    meta->IsWaitingFingerTutorial = info.iswaitingforfingertutorial();
    meta->IsWaitingMarathonTutorial = info.iswaitingformarathontutorial();
    // Must come before the step is raised below, while the record still holds the old one. If it
    // says 2 and the server 5, PaySteps is called with 5. If it says 5 and the server 3, nothing
    // is paid and 5 stays.
    if (info.lastclaimedmarathonstep() > meta->LastClaimedMarathonStep)
      PaySteps(meta, SaneCount(info.lastclaimedmarathonstep()), false);
    if (info.isrankrewardclaimed() && !meta->IsRankRewardClaimed) PayRank(meta, false);
    // A claim that was made here stays, or it would be paid twice.
    meta->LastClaimedMarathonStep = std::max(meta->LastClaimedMarathonStep, SaneCount(info.lastclaimedmarathonstep()));
    meta->IsRankRewardClaimed = meta->IsRankRewardClaimed || info.isrankrewardclaimed();
    const Row event = HelmetRushEventDao::Instance().FindByPrimaryKey(eventId);
    // Uses the segment that Follow has just taken from the answer.
    const auto* marathon = event ? event->Data.As<HelmetRushEventData>().Marathon(meta->Segment) : nullptr;
    const int64_t seen = marathon ? marathon->ProgressOf(meta->LastClaimedMarathonStep) : meta->HelmetProgress;
    // If the last claimed step lies at 40 helmets and the player has 55, the view resumes at 40.
    // With only 30 helmets it resumes at 30, and without a marathon at 0.
    meta->LastSeenProgress = meta->IsMarathonActive ? int(std::min<int64_t>(seen, meta->HelmetProgress)) : 0;
    HelmetRushMetaDao::Instance().InsertOrUpdateEntity(meta);
  });
}
}  // namespace game
