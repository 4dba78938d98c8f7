/*
 * Runs the star race between the stored rows, the server and the home screen. The state is worked
 * out on each question from the event row, the meta row, the player's level and the clock, so a
 * changed row is enough to move the race on. What the player does goes out as commands. The
 * answers are merged with the known row and stored, and a newly won stage is paid through its
 * claim. Then the opponents are updated and the listeners are told. Chest and gift wait in memory
 * until a dialog takes them.
 */
#include "events/ririduda/RiriDudaEventService.h"

#include <ririDudaInfoMeta.pb.h>

#include <algorithm>

#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/events/RaceRecords.h"
#include "backend/GameBackendService.h"
#include "database/dao/events/OpponentDaos.h"
#include "events/AnswerStatus.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/ririduda/RiriDudaCommands.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/InventoryService.h"
#include "player/ServerClaim.h"
#include "system/DeviceUtils.h"

namespace game {
using enum RiriDudaEventState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::RiriDuda, InitializeService<RiriDudaEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::RiriDuda,
                                         .EventType = EventType::RiriDuda,
                                         .Template = "RiriDudaEventDisplay",
                                         .LockedTemplate = "RiriDudaLockedDisplay",
                                         .Name = "star_race"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::RiriDuda, EventType::RiriDuda, DisplayType::RiriDuda, "RiriDudaTutorialDialog"}};

int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
// The claims that the server has to confirm: the chest of a won stage, and the gift for the first race.
ServerClaim ChestOf(int64_t eventId, int win) {
  return {"star_race", eventId, win};
}
ServerClaim GiftOf(int eventId) {
  return {"star_race_gift", eventId, 0};
}

// Completes the server's record with what only the device knows. The stars of the current stage stay as well, because
// the server may not have heard of all of them.
std::shared_ptr<RiriDudaMetaEntity> Merge(const RiriDudaMetaEntity* known, const pb::RiriDudaInfoMeta& info,
                                          const RiriDudaReply& reply) {
  // A row is built from nothing if none is known, or if the server overrules the device. What only
  // the device knew, such as the dialogs seen and the tries in this stage, then falls back to its
  // defaults.
  const bool isNew = !known || reply.Is != RiriDudaReply::Usual;
  const auto meta = std::make_shared<RiriDudaMetaEntity>(isNew ? RiriDudaMetaEntity() : *known);
  meta->Id = int(info.eventid());
  meta->TryCount = SaneCount(info.trycount());
  meta->WinCount = SaneCount(info.wincount());
  meta->Stage = SaneCount(info.stage());
  if (info.stageendtime() > 0) {  // otherwise the known times stay
    // The bound of 2^40 seconds is some 35,000 years. It keeps differences between these times and
    // the clock far from overflowing, whatever number arrives.
    constexpr int64_t farAway = int64_t(1) << 40;
    meta->StageStartTime = std::clamp<int64_t>(info.stagestarttime(), 0, farAway);
    meta->StageEndTime = std::min(info.stageendtime(), farAway);
  }
  meta->IsStageFinished = info.isstagefinished();
  meta->SyncId = reply.SyncId;
  // For a known row the device's own flag stays. An answer that was sent before the server heard
  // of the finished tutorial would otherwise bring the tutorial back.
  if (isNew) meta->IsWaitingForTutorial = info.iswaitingfortutorial();
  // The server may confirm the start of a try twice, and its second answer may come in the middle of that try.
  const bool isSameTry = known && known->TryCount == meta->TryCount;
  // Within the same try the device's stars win: if it has counted 12 and a repeated confirmation
  // says 0, 12 stays. A new try or a rebuilt row takes the server's number.
  if (isNew || !isSameTry) meta->Progress = SaneCount(info.progress());
  // A try that begins at level 40 with no progress gets 40. Later answers in that try must keep
  // it, because the player's level has risen since.
  meta->StartLevel = isSameTry ? known->StartLevel : InventoryService::Instance().CurrentLevel() - meta->Progress;
  if (isNew) return meta;
  // Makes the tile mark the next start in red, until the invitation has been seen.
  if (meta->IsStageFinished && !known->IsStageFinished) meta->DidSeeJoinDialogForStage = false;
  // Only a win resets these. After a loss the same stage is tried again, so its count of tries
  // goes on.
  if (meta->WinCount > known->WinCount) {
    meta->HasSeenInfoDialogForStage = false;
    meta->TryCountForStage = 0;
  }
  return meta;
}
// Compares the serialized bytes, so that an answer that repeats the known opponents causes no
// write.
void StoreOpponents(int eventId, const pb::RiriDudaOpponentsMeta& opponents) {
  auto& table = RiriDudaOpponentDao::Instance();
  const auto* known = table.GetOpponentsMeta(eventId);
  if (known && known->SerializeAsString() == opponents.SerializeAsString()) return;
  table.InsertOrUpdateOpponents(eventId, opponents);
}
}  // namespace

int RiriDudaEventService::UnlockLevel() const {
  return LevelDependencies::RiriDuda;
}

// The order of the checks matters, as the first that fits decides. The remaining time of the event
// counts here only without a meta row, so a stage that has been played can still show its result
// after the event has ended. Between two stages the row is marked as finished, which means
// Finished or WaitingForStart, depending on whether another whole stage fits in.
RiriDudaEventState RiriDudaEventService::GetState() {
  const Row event = CurrentEvent();
  const auto meta = CurrentMeta();
  if (!event || (!meta && RemainingTime() < 1)) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  if (!meta) return WaitingForJoin;
  if (meta->IsStageFinished && !HasTimeForStage()) return Finished;
  if (!IsLevelRequirementHasPassed()) return WaitingForLevelRequirement;
  if (meta->IsWaitingForTutorial) return WaitingForTutorial;
  if (meta->IsStageFinished) return WaitingForStart;
  if (StageRemainingTime() > 0) return PlayingStage;
  return CurrentRank() == 1 ? StageWon : StageLost;
}
// Compares positions in the enum, as DidUserJoinStage does. A new state, or another order of the
// states, changes what both of them answer.
bool RiriDudaEventService::IsOpenAndAvailable() {
  const auto state = GetState();
  return state >= WaitingForLevelRequirement && state <= StageLost;
}
bool RiriDudaEventService::DidUserJoinStage() {
  const auto state = GetState();
  return state >= PlayingStage && state <= StageLost;
}

// The stored stage may lie beyond the stages of the present catalogue. If its last stage is 2, a
// stored 5 becomes 2, so that durations and rewards can be looked up with it.
int RiriDudaEventService::CurrentStage() const {
  const auto meta = CurrentMeta();
  return meta ? std::clamp(meta->Stage, 0, CurrentEventData()->LastStage()) : 0;
}
// An event may have more than three stages. The later ones look like the third: stage 4 gives 2.
int RiriDudaEventService::CurrentVisualStage() const {
  return std::min(CurrentStage(), 2);
}
int64_t RiriDudaEventService::StageRemainingTime() const {
  const auto meta = CurrentMeta();
  return meta ? meta->StageEndTime - Now() : 0;
}
// The whole duration of the stage must fit in, and a little more. With 3600 seconds left and a
// stage of 7200, this is false although the event still runs.
bool RiriDudaEventService::HasTimeForStage() const {
  return CurrentEvent() && RemainingTime() > CurrentEventData()->DurationInSeconds(CurrentStage());
}
bool RiriDudaEventService::IsEligibleForFirstEnterReward() const {
  const auto meta = CurrentMeta();
  return meta && meta->TryCount == 0 && !CurrentEventData()->FirstEnterReward().IsNothing();
}

int RiriDudaEventService::CurrentRank() const {
  const auto meta = CurrentMeta();
  return meta ? _opponents.RankOf(*meta) : 0;
}
std::vector<RaceMember> RiriDudaEventService::Standings() const {
  constexpr size_t places = 5;
  const auto meta = CurrentMeta();
  if (!meta) return {};
  // The surplus is taken from the end, but the player is skipped if he is last. Of eight members
  // with the player in eighth place, the seventh, sixth and fifth go, and he stands right after
  // the first four.
  std::vector<RaceMember> members = _opponents.Standings(*meta);
  while (members.size() > places) members.erase(members.end() - (members.back().IsPlayer ? 2 : 1));
  return members;
}
void RiriDudaEventService::TryUpdateEventDisplayRank() {
  // Without a server the old rank stays. A player who has moved from third to first is then not
  // yet offered the claim on the tile.
  if (GameBackendService::IsThereServer()) _lastSeenRank = CurrentRank();
}

// Choosing the event.

void RiriDudaEventService::Initialize() {
  EventServiceBase::Initialize();
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool isBack) {
    if (isBack) TryUpdateEventDisplayRank();
  }});
  // The choice comes first, because AskForInfo asks about the meta row of the chosen event and
  // sends nothing without one.
  ChooseEvent();
  AskForInfo();
}
void RiriDudaEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  if (isCurrentEventChanged) SetCurrentEvent(nullptr);
  ChooseEvent();
}
// No time is left for another stage. This also ends an event that the player has never seen, because the game joins
// events by itself.
bool RiriDudaEventService::IsOverForPlayer() {
  return CurrentMeta()->IsStageFinished && !HasTimeForStage();
}
void RiriDudaEventService::ChooseEvent() {
  // An event without a meta row is joined here, and the answer stores the row. As this also runs
  // when the main scene starts, a join that got no answer is sent again. Opponents and listeners
  // are updated even if no event was chosen, so that nothing of the previous one stays on the
  // screen.
  if (TryChooseEvent(LogTag::RiriDuda, "Star race event entry for latest joined meta entry is null!") &&
      CurrentEvent() && !CurrentMeta())
    GameBackendService::Instance().Send(std::make_shared<JoinRiriDudaCommand>(CurrentEventId()));
  _opponents.Update(CurrentMeta());
  OnCurrentEventChanged();
}
void RiriDudaEventService::AskForInfo() const {
  if (const auto meta = CurrentMeta())
    GameBackendService::Instance().Send(std::make_shared<GetRiriDudaInfoCommand>(meta->Id));
}

// What the server says.

void RiriDudaEventService::OnMetaReceived(const pb::RiriDudaInfoMeta& info, const RiriDudaReply& reply) {
  // This answer may be about another event than the current one, so it is stored without comparing
  // ids, and the event is chosen afresh. Other answers must fit the current event, or they are
  // logged and dropped.
  if (reply.Is == RiriDudaReply::FullEventSync) {
    SetCurrentEvent(nullptr);
    Store(info, reply);
    return ChooseEvent();
  }
  if (info.eventid() != CurrentEventId())
    return LogManager::LogError(LogTag::RiriDuda,
                                "Current event id is not matching with meta! Cannot process meta data. EventId: {0}",
                                info.eventid());
  LogManager::LogInfo(LogTag::RiriDuda, "Received new meta data: {0}", info.ShortDebugString());
  Store(info, reply);
  _opponents.Update(CurrentMeta());
  // A new stage has begun, so its result may open by itself again. If the player was already told
  // that joining failed, the race is queued for him. The exchange clears the flag, so one late
  // answer queues it once.
  if (reply.To == RiriDudaReply::StageJoin) {
    _isResultDialogShown = false;
    GameAnalytics::SendRiriDudaEnterData(Info());
    if (std::exchange(_isJoinGivenUp, false))
      DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::RiriDudaJoin, &RiriDudaDialogs::ShowCurrent,
                                   [] { return RiriDudaEventService::Instance().DidUserJoinStage(); });
  }
  OnCurrentEventChanged();
}

void RiriDudaEventService::Store(const pb::RiriDudaInfoMeta& info, const RiriDudaReply& reply) {
  const int eventId = int(info.eventid());
  auto& metas = RiriDudaMetaDao::Instance();
  const auto known = metas.FindByPrimaryKey(eventId);
  const auto meta = Merge(known.get(), info, reply);
  const auto store = [&] {
    metas.Write([&] {  // a race that is stored without its opponents counts as lost
      metas.UpdateEntity(meta);
      if (info.has_opponents()) StoreOpponents(eventId, info.opponents());  // otherwise the known ones stay
    });
  };
  const Row event = RiriDudaEventDao::Instance().FindByPrimaryKey(eventId);
  // Without usable event data there are no rewards to look up, so the row is stored as it came and
  // nothing is paid.
  if (!event || !event->Data.As<RiriDudaData>().IsUsable()) return store();
  const auto& data = event->Data.As<RiriDudaData>();
  meta->StageEndTime = std::min(meta->StageEndTime, event->FinishTime);  // no stage outlives its event

  RaceInfo race = Info();  // before `meta` is stored, so that it tells how the stage has ended
  // The number of earlier wins is the index of the stage that was just won: going from 1 win to 2
  // pays stage 1, under win number 2. Wins beyond the last stage pay that stage again, so with a
  // last stage of 2 the fifth win also gives 2.
  race.Stage = std::min(known ? known->WinCount : 0, data.LastStage());
  const bool isWon = known && meta->WinCount > known->WinCount;
  const bool hasEnded = known && meta->IsStageFinished && !known->IsStageFinished;
  const std::vector<RewardData> rewards = data.Rewards(race.Stage);
  // If the server corrects the game before it has answered the claim, another device was faster, and TryGrant pays
  // nothing.
  if (isWon && reply.Is == RiriDudaReply::Usual) OnClaimEnded(eventId, known->WinCount + 1);
  const bool isPaid =
      isWon && ChestOf(eventId, known->WinCount + 1)
                   .TryGrant(rewards, store, {.Reason = ClaimReason{"RiriDudaStageWin", race.Stage + 1}});
  // TryGrant was handed `store` for the case that it pays. Here the row is stored for a loss, a
  // plain update, or a win that paid nothing.
  if (!isPaid) store();
  if (isPaid)
    OnChestClaimed(race, rewards);
  else if (hasEnded && reply.To == RiriDudaReply::Result)
    GameAnalytics::SendRiriDudaClaimData(race, {});

  // The gift is due once the server has counted a first try. Its claim was noted in SendJoinStage.
  // Nothing is left to store with it, as the row is already written by now, hence the empty
  // callback.
  const RewardData& gift = data.FirstEnterReward();
  if (meta->TryCount > 0 &&
      GiftOf(eventId).TryGrant({&gift, 1}, [] {}, {.Reason = ClaimReason{"RiriDudaFirstEnterReward", 0}}))
    _gift = gift;
}
void RiriDudaEventService::OnChestClaimed(const RaceInfo& race, const std::vector<RewardData>& rewards) {
  GameAnalytics::SendRiriDudaClaimData(race, rewards);
  if (race.Stage > 1) AppsFlyerService::Instance().SendEvent({.Name = "star_race_complete"});
  _hasClaimedSinceLastLevel = true;
  // Filled before OnClaimSuccess is raised, so that a listener can take the chest at once.
  _chest = {std::min(race.Stage, 2), rewards};
  OnClaimSuccess();
  // If the answer comes late, the result dialog is gone and cannot show the chest.
  const auto showChest = [] { RiriDudaDialogs::ShowClaimedChest(Vec3(0)); };
  // TakeClaimedChest empties the rewards. A chest that the result dialog has already shown is
  // therefore not shown a second time.
  const auto isWaiting = [] { return !RiriDudaEventService::Instance()._chest.Rewards.empty(); };
  DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::RiriDudaResult, showChest, isWaiting);
}
void RiriDudaEventService::OnClaimEnded(int64_t eventId, int win) {
  ChestOf(eventId, win).OnEnded(true);
}
// A race that is over, and that the server has forgotten, must not stand in the way of the next one.
void RiriDudaEventService::OnNotJoined(int64_t eventId) {
  // An event that still has time keeps its row, even if the server does not know of the player.
  if (eventId != CurrentEventId() || RemainingTime() > 0) return;
  RiriDudaMetaDao::Instance().RemoveEntry(int(eventId));
  ChooseEvent();
}

// What the server hears.

void RiriDudaEventService::Send(const RiriDudaMetaEntity& meta, RaceStatus status) {
  GameBackendService::Instance().Send(std::make_shared<SetRiriDudaStateCommand>(meta, status));
}
// Info buttons open the lesson again, so this may be called more than once.
void RiriDudaEventService::SetTutorialAsShown() {
  if (!ShouldShowTutorial()) return;
  // The row changes before the server hears of it, so the state leaves WaitingForTutorial at once,
  // even without a network.
  Change([](RiriDudaMetaEntity& meta) { meta.IsWaitingForTutorial = false; });
  Send(*CurrentMeta(), RaceStatus::Playing);
}
// Does nothing without a meta row. It only writes the row; a caller that wants the server to know
// calls Send afterwards.
void RiriDudaEventService::Change(const std::function<void(RiriDudaMetaEntity&)>& change) const {
  const auto meta = CurrentMeta();
  if (!meta) return;
  change(*meta);
  RiriDudaMetaDao::Instance().UpdateEntity(meta);
}

void RiriDudaEventService::SendJoinStage() {
  if (GetState() != WaitingForStart) return;
  _isJoinGivenUp = false;
  // Must come before the command. The answer raises the try count above 0, and from then on the
  // player no longer counts as eligible.
  if (IsEligibleForFirstEnterReward()) GiftOf(CurrentEventId()).Note();
  Change([](RiriDudaMetaEntity& meta) {
    ++meta.TryCountForStage;
    meta.DidSeeJoinDialogForStage = true;
  });
  // The higher try count is only sent, not stored. The state stays WaitingForStart until the
  // answer brings the new count, by which Merge recognizes another try.
  const auto meta = CurrentMeta();
  const int stage = CurrentStage();
  GameBackendService::Instance().Send(std::make_shared<JoinRiriDudaStageCommand>(
      meta->Id, meta->TryCount + 1, stage, InventoryService::Instance().CurrentLevel(), Now(),
      Now() + CurrentEventData()->DurationInSeconds(stage)));
}
void RiriDudaEventService::TryFinishStage(bool isWon) {
  // Does nothing if the outcome does not fit the state, or if the stage is already finished. That
  // is why OnResultDialogShown may pass false without looking at the result.
  if (GetState() != (isWon ? StageWon : StageLost) || (isWon && !NetworkUtils::IsThereConnection())) return;
  // The result is not written to the stored row. Store recognizes a win by comparing the server's
  // count with the known one, so if the device raised its own count first, no chest would be paid.
  RiriDudaMetaEntity result = *CurrentMeta();
  result.IsStageFinished = true;
  if (isWon) {
    // Asks under the same number that Store grants later: with 1 known win, both use 2. After the
    // last stage, the stage number stays where it is.
    ChestOf(result.Id, ++result.WinCount).Ask();
    result.Stage = std::min(CurrentStage() + 1, CurrentEventData()->LastStage());
  }
  Send(result, isWon ? RaceStatus::Win : RaceStatus::Lose);
}

// Levels.

void RiriDudaEventService::OnLevelWon(int starCount) {
  if (GetState() != PlayingStage) return;
  // Only stars won while the time runs are counted. A level that was started in time but won too
  // late adds nothing.
  Change([starCount](RiriDudaMetaEntity& meta) { meta.Progress += starCount; });
  Send(*CurrentMeta(), RaceStatus::Playing);
  std::make_shared<EventProgressFlowTask>(starCount, MainSceneFlowTaskOrder::RiriDudaProgress, DisplayType::RiriDuda)
      ->Register();
}
void RiriDudaEventService::OnLevelEnd() {
  // Asked now and handed on as the condition of the dialog, because the state may change before
  // its turn comes.
  const auto shouldForceResult = [] { return RiriDudaEventService::Instance().ShouldForceResult(); };
  if (shouldForceResult())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::RiriDudaResult, &RiriDudaDialogs::ShowResult,
                             {.IsAvailable = shouldForceResult});
  // The invitation opens by itself only before the first try. Once it has been shown,
  // OnJoinDialogShown marks the event as seen, and this condition no longer holds.
  const auto meta = CurrentMeta();
  if (meta && meta->TryCount == 0 && CurrentEvent()->SeenState == IndicatorState::Shown && CanJoinStage())
    RegisterJoinDialog();
  _hasClaimedSinceLastLevel = false;
}
bool RiriDudaEventService::CanJoinStage() {
  return GameBackendService::IsThereServer() && GetState() == WaitingForStart;
}
void RiriDudaEventService::RegisterJoinDialog() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::RiriDudaJoin, &RiriDudaDialogs::ShowJoin,
                           {.IsAvailable = [] { return RiriDudaEventService::Instance().CanJoinStage(); }});
}
bool RiriDudaEventService::ShouldForceResult() {
  // A result that was already shown is not forced again while another stage still fits into the
  // event. If none does, it comes back until the stage is finished.
  const auto state = GetState();
  return GameBackendService::IsThereServer() && (state == StageWon || state == StageLost) &&
         (!HasTimeForStage() || !_isResultDialogShown);
}

// Dialogs.

void RiriDudaEventService::OnJoinDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  Change([](RiriDudaMetaEntity& meta) { meta.DidSeeJoinDialogForStage = true; });
}
void RiriDudaEventService::OnInfoDialogShown() {
  TryUpdateEventDisplayRank();
  Change([](RiriDudaMetaEntity& meta) { meta.HasSeenInfoDialogForStage = true; });
  GameAnalytics::SendRiriDudaDialogOpenData(Info());
}
void RiriDudaEventService::OnResultDialogShown() {
  _isResultDialogShown = true;
  GameAnalytics::SendRiriDudaDialogOpenData(Info());
  TryFinishStage(false);  // a won stage waits for the claim
}

RaceInfo RiriDudaEventService::Info() {
  const auto meta = CurrentMeta();
  // Stage -1 tells a missing race from the first stage, which is 0.
  if (!meta) return {.EventId = CurrentEventId(), .Variant = {}, .Stage = -1};
  RaceInfo race{.EventId = meta->Id,
                .Variant = CurrentEventData()->Variant(),
                .Stage = meta->Stage,
                .TryCount = meta->TryCount,
                .Score = meta->Progress,
                .DurationInSeconds = CurrentEventData()->DurationInSeconds(CurrentStage())};
  // Rank and opponents are left out unless a stage is being played or its result waits.
  if (!DidUserJoinStage() || _opponents.IsEmpty()) return race;
  race.Rank = CurrentRank();
  race.Opponents.emplace();
  // Reports all opponents, not just those that Standings() of this class leaves for the screen. A
  // rank above 1 means that someone is ahead of the player, so the list then has a first entry.
  for (const RaceMember& member : _opponents.Standings(*meta))
    if (!member.IsPlayer) race.Opponents->push_back({member.Id, member.Score});
  if (race.Rank > 1) race.WinnerId = race.Opponents->front().Id;
  return race;
}
}  // namespace game
