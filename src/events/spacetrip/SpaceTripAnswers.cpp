// What the space trip asks of the server, and what it makes of the answers.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/spacetrip/SpaceTripCommands.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/logging/LogManager.h"
#include "player/InventorySync.h"
#include "player/PaidClaims.h"

namespace game {
namespace {
PaidClaims Paid(int eventId) {
  return {"space_trip", eventId};
}
int ClaimStateOf(const SpaceTripMetaEntity& meta) {
  return meta.LastClaimedStep * 2 + meta.IsExtraBallRewardClaimed;
}
// What was paid stays paid, whatever the server has heard of it.
void TakeClaims(SpaceTripMetaEntity& meta, int claimState) {
  claimState = std::max(claimState, 0);
  meta.LastClaimedStep = std::max(meta.LastClaimedStep, claimState / 2);
  meta.IsExtraBallRewardClaimed = meta.IsExtraBallRewardClaimed || claimState % 2;
}
void TakeOver(SpaceTripMetaEntity& meta, const pb::SpaceTripMetaData& info) {
  meta.Segment = info.segment();
  meta.TotalProgress = std::max(info.progress(), 0);
  meta.BallCount = SaneCount(info.ballcount());
  TakeClaims(meta, info.claimstate());
  meta.WinStreak = SaneCount(info.levelwinstreak());
  meta.SyncId = info.syncid();
}
// Whether the record belongs to this trip, and claims no steps that the trip does not have: these would count as paid
// for ever.
bool IsSound(const pb::SpaceTripMetaData& info, int eventId, const SpaceTripEventData* trip) {
  const auto* segment = trip ? trip->Segment(info.segment()) : nullptr;
  if (eventId != 0 && info.eventid() == eventId && (!segment || info.claimstate() / 2 <= segment->StepCount()))
    return true;
  LogManager::LogWarning(LogTag::SpaceTrip, "Unexpected event received!");
  return false;
}
// How far the player is, for comparing two records.
auto Reached(const SpaceTripMetaEntity& meta) {
  return std::tuple(meta.IsExtraBallRewardClaimed, meta.LastClaimedStep, meta.TotalProgress);
}
}  // namespace

void SpaceTripEventService::GetEventInfo() {
  if (const int id = CurrentEventId())
    GameBackendService::Instance().Send(std::make_shared<GetSpaceTripInfoCommand>(id, _changeCount));
}
void SpaceTripEventService::TryJoinEvent() {
  if (GetState() == SpaceTripEventState::WaitingForJoin)
    GameBackendService::Instance().Send(std::make_shared<JoinSpaceTripCommand>(CurrentEventId()));
}
void SpaceTripEventService::OnNotJoined() {
  _didReceiveAnyGetInfoReply = true;
  TryJoinEvent();
  OnCurrentEventChanged();
}

void SpaceTripEventService::CreateMeta(const pb::SpaceTripMetaData& info) {
  const auto known = CurrentMeta(), meta = std::make_shared<SpaceTripMetaEntity>();
  meta->Id = int(info.eventid());
  TakeClaims(*meta, known ? ClaimStateOf(*known) : int(Paid(meta->Id).Kept()));
  TakeOver(*meta, info);
  SpaceTripMetaDao::Instance().InsertOrUpdateEntity(meta);
}
void SpaceTripEventService::OnInfoReceived(const pb::SpaceTripMetaData& info, bool isFullSync, int changeCount) {
  if (!IsSound(info, CurrentEventId(), CurrentEventData())) return;
  const bool isOvertaken = SetSpaceTripStateCommand::IsOvertaken(info.eventid());
  // The player has played on since the server was asked, and its answer would take that back.
  if (changeCount != _changeCount && !isOvertaken) return GetEventInfo();
  const bool wasRefused = std::exchange(_syncNeeded, false);
  if (isFullSync || isOvertaken) Forget();
  _didReceiveAnyGetInfoReply = true;
  const auto meta = CurrentMeta();
  if (isOvertaken && meta) *meta = {.Id = meta->Id, .IsFirstEventInLifetime = meta->IsFirstEventInLifetime};
  bool isServerAhead = true;
  if (!meta || isFullSync) {
    CreateMeta(info);
  } else {
    SpaceTripMetaEntity known = *meta;
    TakeOver(known, info);
    // A server that has missed something takes nothing back, or the same reward could be won again. As long as it has
    // yet to hear of something, an equal record does not count either: the number of balls may have changed.
    const bool isUntold = SetSpaceTripStateCommand::IsUntold(meta->Id) && !isOvertaken;
    isServerAhead = isUntold ? Reached(known) > Reached(*meta) : Reached(known) >= Reached(*meta);
    if (isServerAhead)
      *meta = known;
    else
      meta->SyncId = info.syncid();
    SpaceTripMetaDao::Instance().UpdateEntity(meta);
  }
  SetSpaceTripStateCommand::SettleOvertaking(info.eventid());
  Refresh();
  OnBallCountSet();
  OnCurrentEventChanged();
  if (wasRefused && isServerAhead) OnSyncedInfoReceived();  // otherwise the board is up to date
}
void SpaceTripEventService::OnJoined(const pb::SpaceTripMetaData& info, bool isNew, bool isFirstInLifetime) {
  if (!IsSound(info, CurrentEventId(), CurrentEventData())) return;
  if (CurrentMeta()) return GetEventInfo();  // an answer to a command that was sent twice
  _didReceiveAnyGetInfoReply = true;
  CreateMeta(info);
  const auto meta = CurrentMeta();
  meta->IsFirstEventInLifetime = isFirstInLifetime;
  SpaceTripMetaDao::Instance().UpdateEntity(meta);
  if (const auto* segment = CurrentSegmentData(); isNew && segment)
    GameAnalytics::SendSpaceTripEnterData(Info(), segment->Json());
  Refresh();
  OnCurrentEventChanged();
}

void SpaceTripEventService::SendState() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  ++_changeCount;
  pb::SetSpaceTripStateMessage state;
  state.set_eventid(meta->Id);
  state.set_progress(meta->TotalProgress);
  state.set_ballcount(meta->BallCount);
  state.set_claimstate(ClaimStateOf(*meta));
  state.set_levelwinstreak(meta->WinStreak);
  state.set_syncid(meta->SyncId);
  GameBackendService::Instance().Send(std::make_shared<SetSpaceTripStateCommand>(state));
}
void SpaceTripEventService::OnStateStored(int64_t eventId, int syncId) {
  const auto meta = CurrentMeta();
  if (!meta || meta->Id != eventId) return LogManager::LogWarning(LogTag::SpaceTrip, "Unexpected sync id received!");
  meta->SyncId = syncId;
  SpaceTripMetaDao::Instance().UpdateEntity(meta);
}
void SpaceTripEventService::OnStateRefused() {
  _syncNeeded = true;
  GetEventInfo();
}
void SpaceTripEventService::OnFullSync() {
  // Pays for steps that were reached during the sync. The last ball may have landed meanwhile, so no other shot would
  // do it.
  const int total = CurrentTotalProgress();
  const bool isOwed = StepAndProgress(total).first > LastClaimedStep();
  if (isOwed && !IsInDoubt() && !InventorySync::Instance().IsOvertaken()) SetTotalProgressAndClaimSteps(total);
  const auto state = GetState();
  if (state == SpaceTripEventState::Playing || state == SpaceTripEventState::FinishedWithExtraBall) GetEventInfo();
}
// What was reached with a moved clock does not count: the server tells the true state. Only the claims are kept.
void SpaceTripEventService::OnTimeHack() {
  if (const auto meta = CurrentMeta())
    SpaceTripMetaDao::Instance().Write([&] {
      Paid(meta->Id).Keep(ClaimStateOf(*meta));
      SpaceTripMetaDao::Instance().RemoveEntry(meta->Id);
    });
  Forget();
  Refresh();
}
}  // namespace game
