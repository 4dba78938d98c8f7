// What the merge event asks of the server, and what it makes of the answers.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "engine/core/Clock.h"
#include "modes/merge/DelimitedIntPairStore.h"
#include "modes/merge/MergeCommands.h"
#include "modes/merge/MergeEventService.h"
#include "player/PaidClaims.h"

namespace game {
using enum MergeResponseStatus;

// A player's progress, to compare two records. It shows in energy and steps, not in opened chests or most merges.
static auto Reached(bool isCompleted, const std::string& energyClaims, int energy, int stage) {
  const int got = std::max(DelimitedIntPairStore::GetValue(energyClaims, int(EnergyClaimSource::Total)), energy);
  return std::tuple(isCompleted, got, got - energy, stage);
}

void MergeEventService::TryJoin() {
  if (GetState() == MergeState::WaitingForJoin)
    GameBackendService::Instance().Send(std::make_shared<JoinMergeCommand>(CurrentEventId()));
}
void MergeEventService::GetInfo() {
  if (CurrentEvent()) GameBackendService::Instance().Send(std::make_shared<GetMergeInfoCommand>(CurrentEventId()));
}
int MergeEventService::GetMostRecentSyncId(int64_t eventId) {
  const Record record = MergeEventMetaDao::Instance().GetMetaEntity(int(eventId));
  return record ? record->SyncId : -1;
}
void MergeEventService::SendState() {
  const auto record = Meta();
  pb::SetMergeStateMessage state;
  state.set_eventid(record.Id);
  state.set_iswaitingfortutorial(record.IsWaitingForTutorial);
  state.set_iswaitingforgameplaytutorial(record.IsWaitingForGameplayTutorial);
  state.set_iswaitingforrewardtutorial(record.IsWaitingForRewardTutorial);
  state.set_iscompleted(record.IsCompleted);
  state.set_boarddata(record.BoardData);
  state.set_energycount(record.EnergyCount);
  state.set_totalcollectedenergydata(record.EnergyClaimCounts);
  state.set_hasseenjoindialog(record.HasSeenJoinDialog);
  GameBackendService::Instance().Send(std::make_shared<SetMergeStateCommand>(state));
  _stateSentAt = Clock::Instance().RealTime();
  _energyUsedSince = 0;
}

void MergeEventService::OnAnswer(MergeResponseStatus status, const pb::MergeInfoMeta* info, int syncId) {
  if (status == Refused) return;
  if (status == NotJoined) return TryJoin();
  const bool isSync = status == NeedSync || status == News;
  if (!info || !CanTakeRecordOf(info->eventid(), isSync))
    return EventLog::RefusedRecord(GetEventType(), {isSync ? " in sync" : "", info ? info->eventid() : 0},
                                   CurrentEventId(), bool(CurrentMeta()));
  const int eventId = int(info->eventid());
  const Record known = MergeEventMetaDao::Instance().GetMetaEntity(eventId);
  const Record record = known ? known : std::make_shared<MergeEventMetaEntity>(MergeEventMetaEntity{.Id = eventId});
  const bool isFirstEver = status == Joined && !MergeEventMetaDao::Instance().GetLatestJoinedEntry();
  // This phone has told the server everything, so a new sync id means that another phone has played on.
  const bool isBehind = status == News && syncId != record->SyncId && !SetMergeStateCommand::IsUntold(eventId);
  record->SyncId = syncId;
  const bool isOvertaken = SetMergeStateCommand::IsOvertaken(eventId);
  if (known && !isOvertaken && !isBehind && (!isSync || !IsAhead(*info, *known))) {
    // The server has missed the player's latest moves, or its answer to them got lost. Tell it now: once this sync id
    // is stored, it does not ask for them again.
    MergeEventMetaDao::Instance().Write([&] {
      Store(record);
      if (isSync && eventId == CurrentEventId()) SendState();
    });
    return;
  }
  MergeEventMetaDao::Instance().Write([&] {
    if (isOvertaken) PaidClaims("merge", eventId).Keep(0);
    TakeOver(record, *info);
    if (!known) record->LastSeenEnergyCount = record->EnergyCount;
    if (isFirstEver)
      record->IsWaitingForTutorial = record->IsWaitingForGameplayTutorial = record->IsWaitingForRewardTutorial = true;
    Store(record);
    SetMergeStateCommand::SettleOvertaking(eventId);
  });
  ChooseEvent();
  OnCurrentEventChanged();
  if (known) OnEventSyncNeeded();
}
bool MergeEventService::IsAhead(const pb::MergeInfoMeta& info, const MergeEventMetaEntity& record) {
  const auto& event = MergeEventDao::Instance().FindByPrimaryKey(record.Id)->Data.As<MergeEventData>();
  const auto stageOf = [&](const std::string& board) { return board.empty() ? 0 : MergeBoard(board, event).Stage(); };
  return Reached(info.iscompleted(), info.totalcollectedenergydata(), info.energycount(), stageOf(info.boarddata())) >
         Reached(record.IsCompleted, record.EnergyClaimCounts, record.EnergyCount, stageOf(record.BoardData));
}
// Takes over what another device has reached. That device has already received the rewards of all steps on its board.
void MergeEventService::TakeOver(const Record& record, const pb::MergeInfoMeta& info) {
  const auto& event = MergeEventDao::Instance().FindByPrimaryKey(record->Id)->Data.As<MergeEventData>();
  record->IsWaitingForTutorial = info.iswaitingfortutorial();
  record->IsWaitingForGameplayTutorial = info.iswaitingforgameplaytutorial();
  record->IsWaitingForRewardTutorial = info.iswaitingforrewardtutorial();
  record->IsCompleted = info.iscompleted();
  record->HasSeenJoinDialog = info.hasseenjoindialog();
  record->EnergyCount = std::clamp(info.energycount(), 0, MergeEventData::MaxEnergy);
  record->EnergyClaimCounts = info.totalcollectedenergydata();
  record->BoardData.clear();
  record->LastSeenTreeIndices.clear();
  if (info.boarddata().empty()) return;
  MergeBoard board(info.boarddata(), event);
  board.Revive();
  record->BoardData = board.Text();
  NoteSeen(*record, board);
  const PaidClaims paid("merge", record->Id);
  paid.Keep(std::max<int64_t>(paid.Kept(), board.Stage()));
}
}  // namespace game
