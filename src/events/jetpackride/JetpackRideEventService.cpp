/*
 * Runs the player's part in a jetpack ride, from joining it to claiming its rewards. The event,
 * the player's stored record, the clock and the previous state together give the new state, which
 * GetState works out on each call and announces when it changes. A level start stores the fall to
 * the last checkpoint in advance, and the win or loss then writes the real result and sends it.
 * Answers from the server are merged into the record, where claims may come from either side.
 */
#include "events/jetpackride/JetpackRideEventService.h"

#include <algorithm>
#include <numeric>

#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "database/dao/GeneralDao.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/jetpackride/JetpackRideAnalytics.h"
#include "events/jetpackride/JetpackRideCommands.h"
#include "events/jetpackride/JetpackRideFlowTasks.h"
#include "events/jetpackride/JetpackRideInfoDialog.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/PaidClaims.h"
#include "player/RewardUtils.h"
#include "social/notifications/NotificationService.h"
#include "system/ApplicationActionService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
using enum JetpackRideEventState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::JetpackRide, InitializeService<JetpackRideEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::JetpackRide,
                                         .EventType = EventType::JetpackRide,
                                         .Template = "JetpackRideEventDisplay",
                                         .LockedTemplate = "JetpackRideLockedDisplay",
                                         .Name = "jetpack_ride"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::JetpackRide, EventType::JetpackRide, DisplayType::JetpackRide, "JetpackRideTutorialDialog"}};
// Warns only when there is something to lose: a player who began the level on a checkpoint would
// not fall.
const Listed<LevelWarning> Warning{{LevelWarning::Place::JetpackRide, "JetpackRide", [] {
  auto& ride = JetpackRideEventService::Instance();
  return ride.IsPlaying() && !ride.WasOnCheckpoint();
}}};
const Listed<SleepNotifications> LastDay{{SleepNotifications::Place::JetpackRide, [] {
  auto& ride = JetpackRideEventService::Instance();
  // With 30 hours left, the notification is set for 6 hours from now. With 20 hours left the
  // difference is negative, and none is set.
  const int64_t untilLastDay = ride.RemainingTime() - Constants::OneDayInSeconds;
  if (ride.IsPlaying() && untilLastDay > 0)
    NotificationService::TrySetNotification(untilLastDay, NotificationIdentifier::JetpackRide24Hours);
}}};

using Utils = JetpackRideUtils;

PaidClaims Paid(int eventId) {
  return {"jetpack_ride", eventId};
}
// Null unless the player has it open.
JetpackRideInfoDialog* FindInfoDialog() {
  const auto* dialogs = DialogService::Find();
  return dialogs ? dialogs->GetOpenedTopDialog<JetpackRideInfoDialog>() : nullptr;
}
}  // namespace

int JetpackRideEventService::UnlockLevel() const {
  return LevelDependencies::JetpackRide;
}
bool JetpackRideEventService::ShouldShowTutorial() {
  return IsPlaying() && !GeneralDao::Instance().DidShowEventTutorialBefore(GetEventType());
}

// More than a getter: a change is stored, logged and announced. _state is set before the
// announcement, because listeners such as the tile call GetState again and must find nothing left
// to change.
JetpackRideEventState JetpackRideEventService::GetState() {
  const JetpackRideEventState before = _state, now = ComputeState();
  if (now == before) return now;
  _state = now;
  if (now == Finished) {
    _staysFinished = true;
    // The result is shown later only if the ride ended straight from Playing and the dialog was
    // closed. A player who comes from WaitingForClaim has claimed his last rewards, and gets no
    // result on top.
    _isResultDue = before == Playing && !FindInfoDialog();
  }
  LogManager::LogInfo(LogTag::JetpackRide, "Jetpack Ride service state updated: {0} -> {1}", int(before), int(now));
  OnCurrentEventChanged();
  return _state;
}
// The last second belongs to the event.
JetpackRideEventState JetpackRideEventService::ComputeState() const {
  const Row event = CurrentEvent();
  if (!event || TimeService::Instance().CurrentTimeInSeconds() < event->StartTime) return NotAvailable;
  const bool isOver = RemainingTime() < 0, isJoined = bool(CurrentMeta());
  if (isJoined && (isOver || HasCompletedAllCheckpoints())) {
    // Waiting rewards go before the end. Without any, Finished lasts until _staysFinished is
    // cleared, for instance by OnResultShown, and the next call then gives NotAvailable.
    if (GetRewardCountWaitingForClaim() > 0) return WaitingForClaim;
    // Only a player who has seen the event running sees its end.
    return _state == NotAvailable || (_state == Finished && !_staysFinished) ? NotAvailable : Finished;
  }
  if (isOver) return NotAvailable;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel())
    return event->SeenState == IndicatorState::Shown ? WaitingForLevelRequirement : NotShown;
  // SeenState matters only on the way in. Once the player is in the ride, he stays in it whatever
  // the tile has shown.
  if (isJoined && _state >= Playing) return Playing;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  return isJoined ? Playing : WaitingForMeta;
}

int JetpackRideEventService::CurrentSegment() const {
  const auto meta = CurrentMeta();
  return meta ? CurrentEventData()->NearestSegment(meta->Segment) : 0;
}
const JetpackRideCheckpoints& JetpackRideEventService::CurrentCheckpoints() const {
  static const JetpackRideCheckpoints none;
  const auto* event = CurrentEventData();
  return event ? event->Checkpoints(CurrentSegment()) : none;
}
int JetpackRideEventService::RequiredTotalProgress() const {
  const auto& checkpoints = CurrentCheckpoints();
  return Utils::GetRequiredProgressForCheckpoint(checkpoints, int(checkpoints.size()) - 1);
}
int JetpackRideEventService::CurrentProgress() const {
  const auto meta = CurrentMeta();
  // Keeps a stored value within the ride: if the last checkpoint needs 40 levels in all, 43 reads
  // as 40.
  return meta ? std::clamp(meta->Progress, 0, RequiredTotalProgress()) : 0;
}
int JetpackRideEventService::GetClosestPassedCheckpoint() const {
  return Utils::GetClosestPassedCheckpoint(CurrentCheckpoints(), CurrentProgress());
}
bool JetpackRideEventService::HasCompletedAllCheckpoints() const {
  return Utils::HasCompletedAllCheckpoints(CurrentCheckpoints(), CurrentProgress());
}
int JetpackRideEventService::GetRewardCountWaitingForClaim() const {
  const auto meta = CurrentMeta();
  return meta ? Utils::GetRewardCountWaitingForClaim(*meta, CurrentCheckpoints()) : 0;
}
bool JetpackRideEventService::IsCheckpointClaimed(int index) const {
  const auto meta = CurrentMeta();
  // Without a record each checkpoint passes for claimed, so that Claim drops them all and returns
  // before it needs the record.
  return !meta || meta->IsCheckpointClaimed(index);
}
bool JetpackRideEventService::WasOnCheckpoint() const {
  // Looks at the progress before the level, as RiskProgress has already lowered the stored one to
  // a checkpoint, which no longer tells whether anything can be lost.
  return Utils::IsOnCheckpoint(CurrentCheckpoints(), _lastLevel.ProgressBefore);
}

void JetpackRideEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}
void JetpackRideEventService::OnMainSceneInitialize() {
  const auto meta = CurrentMeta();
  // Takes back the fall that RiskProgress stored. This comes before ChooseEvent, which may move on
  // to another event and clear _lastLevel.
  if (meta && IsLevelOpen()) {
    meta->Progress = _lastLevel.ProgressBefore;  // called home by the server, the player has not lost
    StoreAndSend(meta);
    _lastLevel = {};
  }
  ChooseEvent();
  // While _wasHome is still false, the second exchange is not reached, so a result that is due
  // keeps waiting for a later visit. Once registered, it is no longer due.
  if (std::exchange(_wasHome, true) && std::exchange(_isResultDue, false)) JetpackRideFlowTasks::RegisterResult();
}

// The newest event that the player has joined, if it is over and still owes him something.
JetpackRideEventService::Row JetpackRideEventService::FindClaimableEvent() const {
  const Row event = JoinedEvent(LogTag::JetpackRide,
                                "Jetpack Ride entry for latest expired meta entry is null! Can not claim event.");
  if (!event || TimeService::Instance().CurrentTimeInSeconds() < event->FinishTime) return nullptr;
  const auto meta = JetpackRideMetaDao::Instance().GetMetaEntity(event->Id);
  const auto& data = event->Data.As<JetpackRideEventData>();
  const bool isOwed =
      data.IsUsable() && Utils::GetRewardCountWaitingForClaim(*meta, data.Checkpoints(meta->Segment)) > 0;
  // An overtaken event counts even if nothing seems to be owed, since ChooseEvent asks for its
  // info again and the answer can change the claims.
  return isOwed || SetJetpackRideStateCommand::IsOvertaken(event->Id) ? event : nullptr;
}

// A new event waits while an old one still owes rewards, or while the player has yet to see its end.
void JetpackRideEventService::ChooseEvent() {
  const Row claimable = FindClaimableEvent();
  const Row next = claimable ? claimable : GetState() == Finished ? CurrentEvent() : ActiveEvent();
  // An id of 0 stands for no event. The state, the kept end and the last level belong to the old
  // event, and ComputeState looks at the previous state, so they are reset before the new state is
  // worked out.
  if (CurrentEventId() != (next ? next->Id : 0)) {
    if (claimable)
      LogManager::LogInfo(LogTag::JetpackRide,
                          "Expired Jetpack Ride event exist, will try to claim rewards. Event id: {0}", claimable->Id);
    if (auto* dialog = FindInfoDialog()) dialog->Close();
    SetCurrentEvent(next);
    _state = NotAvailable;
    _staysFinished = false;
    _lastLevel = {};
  }
  // A ride that ended while the game was closed was never seen going from Playing to Finished, so
  // its result is made due here.
  _isResultDue |= bool(claimable);
  const Row event = CurrentEvent();
  // Reads the event without a check, so it may be called only where there is one, as the condition
  // below does.
  const auto isNew = [&] {
    return !CurrentMeta() && IsLevelRequirementHasPassed() && event->SeenState != IndicatorState::NotShown;
  };
  if (event && (isNew() || SetJetpackRideStateCommand::IsOvertaken(event->Id))) AskForInfo();
  Refresh();
  OnCurrentEventChanged();
}

void JetpackRideEventService::OnCurrentEventShown() {
  // A player below the required level does not join yet. ChooseEvent asks for him once the level
  // is reached.
  if (IsLevelRequirementHasPassed()) AskForInfo();
}
// The first request also joins the event.
void JetpackRideEventService::AskForInfo() {
  GameBackendService::Instance().Send(std::make_shared<GetJetpackRideInfoCommand>(CurrentEventId()));
}
void JetpackRideEventService::OnInfoReceived(const pb::GetJetpackRideInfoResponseMessage& info) {
  enum { Joined = 0, Known = 1, OutOfSync = 4 };
  const int status = info.status();
  if (status != Joined && status != Known && status != OutOfSync) return;
  const Row event = CurrentEvent();
  // A stored request may be answered after the ride has changed. Such an answer must not touch the
  // present record.
  if (!event || info.eventid() != event->Id)
    return LogManager::LogWarning(LogTag::JetpackRide, "Unexpected event received!");

  auto meta = CurrentMeta();
  const bool isNew = !meta;
  // An overtaken record gives way to the server: without its claims, and marked as synced, it
  // takes both claims and progress from the answer.
  if (SetJetpackRideStateCommand::IsOvertaken(event->Id) && meta) {
    meta->ClaimStates = 0;
    meta->SyncState = SyncState::Synced;
  }
  // What was claimed here is paid, whatever the server has heard of it.
  const int claimed = info.claimstate() | (meta ? meta->ClaimStates : int(Paid(event->Id).Kept()));
  // The claims were joined just above because the old record is replaced here: 3 from the server
  // and 5 from here give 7. LastShownCheckpoint starts at the checkpoint already reached, so that
  // OnLevelEnd does not open the dialog for a climb made elsewhere.
  if (!meta || status == OutOfSync) {
    if (auto* dialog = FindInfoDialog()) dialog->Close();
    meta = std::make_shared<JetpackRideMetaEntity>(JetpackRideMetaEntity{
        .Id = event->Id,
        .Segment = info.segment(),
        .Progress = info.progress(),
        .LastSeenProgress = info.progress(),
        .LastShownCheckpoint =
            Utils::GetClosestPassedCheckpoint(CurrentEventData()->Checkpoints(info.segment()), info.progress())});
  }
  meta->Segment = info.segment();
  // A record that still has something to send keeps its own progress, as the server may not have
  // heard of it.
  const bool isNewer = meta->SyncState == SyncState::Synced;
  if (isNewer) meta->Progress = info.progress();
  meta->ClaimStates = claimed;
  JetpackRideMetaDao::Instance().InsertOrUpdateEntity(meta);
  // Comes after the record is stored, since the mark is what makes ChooseEvent ask again.
  SetJetpackRideStateCommand::SettleOvertaking(event->Id);
  // The server's progress has just replaced the fall stored at the level start, so an open level
  // has to put the new progress at risk.
  if (isNewer && IsLevelOpen()) RiskProgress(meta);
  Refresh();
  OnCurrentEventChanged();
  if (status != Joined || !isNew) return;  // a request that was sent twice joins only once
  GameAnalytics::SendJetpackRideEnterData(GetJetpackRideInfo());
  if (ShouldShowTutorial() && MainSceneTutorialService::Instance().CanShowTutorial())
    MainSceneTutorialService::RegisterEventTutorial(EventType::JetpackRide);
}
void JetpackRideEventService::StoreAndSend(const Meta& meta) const {
  // The mark stays until OnStateAnswered sees the answer to this very state. Until then
  // OnInfoReceived leaves the progress alone.
  meta->SyncState = SyncState::NeedSync;
  JetpackRideMetaDao::Instance().UpdateEntity(meta);
  GameBackendService::Instance().Send(
      std::make_shared<SetJetpackRideStateCommand>(meta->Id, meta->Progress, meta->ClaimStates));
}
void JetpackRideEventService::OnStateAnswered(const pb::SetJetpackRideStateMessage& state, int status) {
  enum { Stored = 0, Unknown = 1, OutOfSync = 3 };
  const auto meta = CurrentMeta();
  if (!meta || meta->Id != state.eventid()) return;
  const bool isRefused = status == Unknown || status == OutOfSync;  // then the server's record counts
  // If progress 5 was sent and then 6, the answer to the 5 changes nothing, and only the answer to
  // the 6 settles the record.
  const bool isNewest = state.progress() == meta->Progress && state.claimstate() == meta->ClaimStates;
  if (!isRefused && !(status == Stored && isNewest)) return;
  // A refused record is marked as synced too, so that the info asked for next may replace its
  // progress.
  meta->SyncState = SyncState::Synced;
  JetpackRideMetaDao::Instance().UpdateEntity(meta);
  if (isRefused) AskForInfo();
}
void JetpackRideEventService::OnFullSync() {
  if (IsPlaying() || _state == WaitingForClaim) AskForInfo();
}
// What was reached with a moved clock does not count: the server tells what does.
void JetpackRideEventService::OnTimeHack() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  // The claims are put aside before the record goes, in the same write. OnInfoReceived reads them
  // back when it finds no record, so that rewards already paid do not become claimable again.
  JetpackRideMetaDao::Instance().Write([&] {
    Paid(meta->Id).Keep(meta->ClaimStates);
    JetpackRideMetaDao::Instance().RemoveEntry(meta->Id);
  });
  _lastLevel = {};
  AskForInfo();
  Refresh();
}

// Stores the fall before the level can be lost, so that closing the game does not avoid it. A won level takes it back.
void JetpackRideEventService::RiskProgress(const Meta& meta) {
  // The progress must be read before it is lowered below. With a checkpoint at 3 and a progress of
  // 4, ProgressBefore is 4 and the record says 3; a win then stores 5, and a loss 3.
  _lastLevel = {.IsCounted = true, .ProgressBefore = CurrentProgress()};
  GameplayCacheService::Instance().JetpackRideProgressOnLevelStart = _lastLevel.ProgressBefore;
  meta->Progress = Utils::GetRequiredProgressForClosestPassedCheckpoint(CurrentCheckpoints(), CurrentProgress());
  // Marked but not sent: the end of the level sends the real result.
  meta->SyncState = SyncState::NeedSync;
  JetpackRideMetaDao::Instance().UpdateEntity(meta);
}
void JetpackRideEventService::OnLevelStart() {
  // Cleared first, so that a level played outside the ride is not counted by OnLevelWon or
  // OnLevelLost.
  _lastLevel = {};
  const JetpackRideEventState state = GetState();
  auto& cache = GameplayCacheService::Instance();
  if (state == Playing || state == WaitingForClaim) {
    RiskProgress(CurrentMeta());
    cache.SetJetpackRideEventInfo(CurrentEventId(), int(state));
    // Meant for a player who has been shown the event but has not opened its dialog, unless the
    // tutorial is still to come. The choice is kept in the cache so that OnLevelResume can
    // register the task again.
    cache.JetpackRideInfoFlowTask = CurrentEvent()->SeenState == IndicatorState::Shown && !ShouldShowTutorial();
    if (cache.JetpackRideInfoFlowTask) JetpackRideFlowTasks::RegisterInfo(true);
  }
  cache.JetpackRideResultFlowTask = _isResultDue;
  // An end without a result to show is not held any longer.
  if (!_isResultDue) _staysFinished = false;
}
void JetpackRideEventService::OnLevelResume() {
  const auto& saved = GameplayCacheService::Instance();
  _isResultDue = saved.JetpackRideResultFlowTask;
  if (!_isResultDue) _staysFinished = false;
  const JetpackRideEventState state = GetState();
  if (state != Playing && state != WaitingForClaim) return;
  if (!saved.ShouldLoadJetpackRideData(CurrentEventId(), int(state))) return;
  // The progress comes from the cache, because the stored record already holds the fall and cannot
  // tell where the player was.
  _lastLevel = {.IsCounted = true, .ProgressBefore = saved.JetpackRideProgressOnLevelStart};
  if (saved.JetpackRideInfoFlowTask) JetpackRideFlowTasks::RegisterInfo(true);
}

void JetpackRideEventService::OnLevelWon(int) {
  if (!IsPlaying() || !_lastLevel.IsCounted) return;
  const auto meta = CurrentMeta();
  const int before = _lastLevel.ProgressBefore;
  LogManager::LogInfo(LogTag::JetpackRide, "Jetpack Ride | Level Won -> Progress: {0} -> {1}", before, before + 1);
  meta->Progress = before + 1;
  StoreAndSend(meta);
  _lastLevel.IsWon = true;
  JetpackRideFlowTasks::RegisterProgress();
  GameAnalytics::SendJetpackRideProgressData(GetJetpackRideInfo());
  // Checkpoints are counted from 0 and the reported stages from 1, so reaching the first
  // checkpoint sends 1.
  if (Utils::IsOnCheckpoint(CurrentCheckpoints(), meta->Progress))
    ApplicationActionService::Instance().OnEventStageCompleted(
        {GetEventType(), GetClosestPassedCheckpoint() + 1, int(CurrentEvent()->StartTime)});
}
void JetpackRideEventService::OnLevelLost() {
  if (!IsPlaying() || !_lastLevel.IsCounted) return;
  const auto meta = CurrentMeta();
  const int before = _lastLevel.ProgressBefore;
  meta->Progress = Utils::GetRequiredProgressForClosestPassedCheckpoint(CurrentCheckpoints(), before);
  LogManager::LogInfo(LogTag::JetpackRide, "Jetpack Ride | Level Lost -> Progress: {0} -> {1}", before, meta->Progress);
  meta->DidLoseSinceLastSeen = true;
  StoreAndSend(meta);
  GameAnalytics::SendJetpackRideProgressData(GetJetpackRideInfo());
  _lastLevel.IsLost = true;
  JetpackRideFlowTasks::RegisterFail();
}
// The dialog opens by itself every few checkpoints, to show how high the player is.
void JetpackRideEventService::OnLevelEnd() {
  constexpr int afterCheckpoints = 5;
  // Counts from the checkpoint the player was last shown: after index 1, the dialog opens at index
  // 6. UpdateLastSeenProgress moves that mark, and the count starts again from there.
  if (IsPlaying() && DidSeeInfoDialog() &&
      GetClosestPassedCheckpoint() >= CurrentMeta()->LastShownCheckpoint + afterCheckpoints)
    JetpackRideFlowTasks::RegisterInfo(false);
}

int JetpackRideEventService::LastSeenProgress() const {
  const auto meta = CurrentMeta();
  return meta ? std::clamp(meta->LastSeenProgress, 0, RequiredTotalProgress()) : 0;
}
bool JetpackRideEventService::DidLoseSinceLastSeen() const {
  const auto meta = CurrentMeta();
  return meta && meta->DidLoseSinceLastSeen;
}
void JetpackRideEventService::UpdateLastSeenProgress(int progress) {
  const auto meta = CurrentMeta();
  if (!meta) return;
  meta->LastSeenProgress = progress;
  meta->LastShownCheckpoint = Utils::GetClosestPassedCheckpoint(CurrentCheckpoints(), progress);
  meta->DidLoseSinceLastSeen = false;
  JetpackRideMetaDao::Instance().UpdateEntity(meta);
}
bool JetpackRideEventService::DidSeeInfoDialog() const {
  const Row event = CurrentEvent();
  return event && event->SeenState == IndicatorState::Seen;
}
void JetpackRideEventService::OnResultShown() {
  _staysFinished = false;
  Refresh();
}
void JetpackRideEventService::ShowInfoDialog() {
  if (!CurrentMeta()) return;
  DialogService::Instance().OpenDialog<JetpackRideInfoDialog>("Dialogs/JetpackRide/JetpackRideInfoDialog");
  // As in GetState, an open dialog takes the place of the result.
  _isResultDue = false;
  // Set before the listeners are told, because the tile asks DidSeeInfoDialog when it redraws its
  // badge.
  SetEventIndicatorState(IndicatorState::Seen);
  OnInfoDialogOpened();
}

std::vector<RewardData> JetpackRideEventService::ClaimCheckpoint(int index) {
  return Claim({index}, false);
}
std::vector<RewardData> JetpackRideEventService::ClaimAllRewards() {
  std::vector<int> all(Utils::CheckpointCount);
  std::iota(all.begin(), all.end(), 0);
  return Claim(std::move(all), true);
}
std::vector<RewardData> JetpackRideEventService::Claim(std::vector<int> checkpoints, bool isAll) {
  // Checkpoints not yet reached or already claimed drop out, which is why ClaimAllRewards can pass
  // every index.
  std::erase_if(checkpoints, [this](int i) { return i > GetClosestPassedCheckpoint() || IsCheckpointClaimed(i); });
  // Nothing is paid while a state command for this event is in doubt. The caller gets an empty
  // list, just as when nothing is left to claim.
  if (checkpoints.empty() || SetJetpackRideStateCommand::IsInDoubt(CurrentEventId())) return {};
  std::vector<RewardData> rewards;
  for (const int i : checkpoints)
    std::ranges::remove_copy_if(CurrentCheckpoints()[size_t(i)].Rewards, std::back_inserter(rewards),
                                &RewardData::IsNothing);
  if (isAll) rewards = RewardUtils::AggregateRewardDataList(rewards);
  const auto meta = CurrentMeta();
  // Handed to ClaimService along with the rewards, so that the marking belongs to the payment. It
  // also stores the record and sends it.
  const auto mark = [&] {
    for (const int i : checkpoints) meta->SetCheckpointAsClaimed(i);
    StoreAndSend(meta);
  };
  // A single claim of index 2 gives step 3, while claiming all up to index 9 gives step 9.
  const int step = checkpoints.back() + !isAll;
  // Taken before the claim, so that the analytics describe the ride as it was before the rewards
  // were marked.
  const JetpackRideInfo info = GetJetpackRideInfo();
  ClaimService::Instance().ClaimRewards(
      rewards, mark, {.Reason = ClaimReason{"JetpackRideRewardClaim", step}, .IsSeenArriving = true});
  if (isAll)
    GameAnalytics::SendJetpackRideClaimAllData(info, rewards);
  else
    GameAnalytics::SendJetpackRideClaimData(
        info, rewards, checkpoints[0], Utils::GetRequiredProgressForCheckpoint(CurrentCheckpoints(), checkpoints[0]));
  // Must follow the claim, as the number of waiting rewards is read from the record that mark
  // changes.
  if (HasCompletedAllCheckpoints() && GetRewardCountWaitingForClaim() == 0)
    AppsFlyerService::Instance().SendEvent({.Name = "jetpack_ride_complete"});
  Refresh();
  OnCurrentEventChanged();
  return rewards;
}
}  // namespace game
