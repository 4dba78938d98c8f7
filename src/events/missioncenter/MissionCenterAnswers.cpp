/*
 * Carries requests of the mission center to the server and puts its answers into the database.
 * Join and AskForInfo send commands whose replies come back to OnJoined and OnInfoReceived, or to
 * OnSyncNeeded when the server wants its record to replace ours. Each of them stores the event's
 * row and its missions first, then rebuilds _missions through LoadMissions, and only then calls
 * Refresh. An answer that does not fit the event it is meant for changes nothing. What changes
 * here goes back through SendState, which sends the whole state and not single steps.
 */
#include <algorithm>
#include <limits>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "events/GameEventCallbackService.h"
#include "events/missioncenter/MissionCenterCommands.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/missioncenter/MissionTypes.h"
#include "foundation/logging/LogManager.h"

namespace game {
using enum MissionCenterEventState;

void MissionCenterEventService::Join() {
  GameBackendService::Instance().Send(std::make_shared<JoinMissionCenterCommand>(CurrentEventId()));
}
void MissionCenterEventService::AskForInfo() {
  GameBackendService::Instance().Send(std::make_shared<GetMissionCenterInfoCommand>(CurrentEventId()));
}
// The row is updated and the command made inside one Write, so that what is stored here and what
// is told to the server belong together.
void MissionCenterEventService::StoreAndSend(const Meta& meta) const {
  auto& metas = MissionCenterMetaDao::Instance();
  metas.Write([&] {
    metas.UpdateEntity(meta);
    SendState();
  });
}
void MissionCenterEventService::SendState() const {
  // ClaimAll holds this lock while it claims piece by piece. The calls from those steps end here,
  // and it sends one state itself after the release.
  if (_isClaimingAll.IsLocked()) return;
  // Callers see to it that the player has joined, because the state is read from the stored row.
  const auto meta = CurrentMeta();
  SetMissionCenterStateCommand::Request state;
  state.set_eventid(meta->Id);
  state.set_chestclaimstate(meta->ChestClaimState);
  state.set_iswaitingfortutorial(meta->IsWaitingForTutorial);
  state.set_isfirsteventconsumed(meta->IsFirstEventConsumed);
  state.set_iseventfinished(meta->IsEventFinished);
  state.set_iseventblocked(meta->IsEventBlocked);
  state.set_isdependenciessatisfied(meta->IsDependenciesSatisfied);
  for (const Mission& each : _missions) {
    auto& mission = *state.add_missions();
    mission.set_missiontype(int(each->MissionType));
    mission.set_missionprogress(each->MissionProgress);
    mission.set_lastclaimedstage(each->LastClaimedStage);
  }
  GameBackendService::Instance().Send(std::make_shared<SetMissionCenterStateCommand>(state));
}

// Gives -1 if nothing is stored for the event. The commands ask for this id in FillLate.
int MissionCenterEventService::GetMostRecentSyncId(int eventId) const {
  const auto meta = MissionCenterMetaDao::Instance().GetMetaEntity(eventId);
  return meta ? meta->SyncId : -1;
}
// The event may have changed since the command was made, so the row is found by the id in the
// request and not through CurrentMeta. If there is no such row, the id is dropped.
void MissionCenterEventService::OnStateStored(int eventId, int syncId) {
  const auto meta = MissionCenterMetaDao::Instance().GetMetaEntity(eventId);
  if (!meta) return;
  meta->SyncId = syncId;
  MissionCenterMetaDao::Instance().UpdateEntity(meta);
}

// An answer may come late, or be damaged.
bool MissionCenterEventService::IsCurrent(const InfoMeta* info) const {
  // An answer without info is refused like one for another event, so callers may use the pointer
  // once this has returned true.
  const Row event = CurrentEvent();
  if (event && info && info->eventid() == event->Id) return true;
  EventLog::RefusedRecord(GetEventType(), {"", info ? info->eventid() : 0}, event ? event->Id : 0, bool(CurrentMeta()));
  return false;
}

// The server's record counts, but whatever was claimed here is paid.
void MissionCenterEventService::Store(const InfoMeta& info, int syncId) {
  auto& metas = MissionCenterMetaDao::Instance();
  const int eventId = int(info.eventid());
  // One bit for each chest: three stages would give binary 111. Other bits from the server are cut
  // off.
  constexpr int allChests = (1 << MissionStageCount) - 1;
  metas.Write([&] {
    // Read before the row is replaced, because the claimed chests and the finger tutorial flag are
    // carried over from it.
    const auto old = metas.GetMetaEntity(eventId);
    // For an overtaken state the claims made here do not count. They are wiped first, so that the
    // merging below, which otherwise keeps the higher claim, ends with the server's values alone.
    if (SetMissionCenterStateCommand::IsOvertaken(eventId)) {
      if (old) old->ChestClaimState = 0;
      auto& missions = MissionCenterMissionMetaDao::Instance();
      for (const Mission& each : missions.GetEventsMissions(eventId)) {
        each->LastClaimedStage = -1;
        missions.UpdateEntity(each);
      }
    }
    // Claimed chests are joined bit by bit: 001 from the server and 010 from here make 011, so
    // neither claim can be paid again.
    metas.InsertOrUpdateEntity(std::make_shared<MissionCenterMetaEntity>(MissionCenterMetaEntity{
        .Id = eventId,
        .ChestClaimState = (info.chestclaimstate() & allChests) | (old ? old->ChestClaimState : 0),
        .IsWaitingForTutorial = info.iswaitingfortutorial(),
        .Segment = info.segment(),
        .SyncId = syncId,
        .IsEventFinished = info.iseventfinished(),
        .IsEventBlocked = info.iseventblocked(),
        .IsFirstEventConsumed = info.isfirsteventconsumed(),
        .IsFingerTutorialShown = old && old->IsFingerTutorialShown,
        .IsDependenciesSatisfied = info.isdependenciessatisfied()}));
    // Has to follow the wiping above, since it compares with the claimed stages that are stored.
    StoreMissions(info, true);
    // Comes last, because the question whether the state is overtaken decides how the record is
    // merged.
    SetMissionCenterStateCommand::SettleOvertaking(eventId);
  });
}
// Without `isSync`, stores only missions that this device does not know.
void MissionCenterEventService::StoreMissions(const InfoMeta& info, bool isSync) {
  auto& missions = MissionCenterMissionMetaDao::Instance();
  const int eventId = int(info.eventid());
  for (const auto& each : info.missions()) {
    const MissionType type = MissionTypes::FromId(each.missiontype());
    // A mission of an unknown type gets no row. OnJoined blocks the event if the segment contains
    // one.
    if (type == MissionType::NotImplemented) continue;
    auto mission = missions.GetMission(eventId, type);
    const bool isNew = !mission;
    if (!isNew && !isSync) continue;
    if (isNew) mission = std::make_shared<MissionCenterMissionMetaEntity>();
    mission->EventId = eventId;
    mission->MissionType = type;
    // Progress is taken as the server gives it, even if it is lower than ours, but never below 0.
    mission->MissionProgress = std::max(each.missionprogress(), 0);
    // A claimed stage never goes back here: with 1 stored and 0 from the server it stays 1. The
    // clamp keeps a damaged value within -1, for nothing claimed, and the last stage.
    mission->LastClaimedStage =
        std::max(mission->LastClaimedStage, std::clamp(each.lastclaimedstage(), -1, MaxMissionStage));
    isNew ? missions.InsertEntity(mission) : missions.UpdateEntity(mission);
  }
}

// Loads the missions of the player's segment: first the stored ones, then those that are still missing.
void MissionCenterEventService::LoadMissions() {
  // Cleared before the segment is looked up, so a player who has not joined has no missions left
  // over from another event.
  _missions.clear();
  const auto* segment = CurrentSegment();
  if (!segment) return;
  auto& missions = MissionCenterMissionMetaDao::Instance();
  const int eventId = CurrentEventId();
  for (const Mission& each : missions.GetEventsMissions(eventId))
    if (std::ranges::count(segment->Missions, each->MissionType, &MissionEntry::Type)) _missions.push_back(each);
  // Separates the missions that were stored from those added below, which start without progress.
  const size_t known = _missions.size();
  for (const MissionEntry& entry : segment->Missions) {
    if (std::ranges::count(_missions, entry.Type, [](const Mission& each) { return each->MissionType; })) continue;
    _missions.push_back(std::make_shared<MissionCenterMissionMetaEntity>(
        MissionCenterMissionMetaEntity{.EventId = eventId, .MissionType = entry.Type}));
    missions.InsertEntity(_missions.back());
  }
  // Only a mixture is worth telling the server. If two of three missions were stored, the third is
  // new to it and the state is sent. If none was stored or none was missing, nothing is sent.
  if (known == 0 || _missions.size() == known) return;
  LogManager::LogWarning(LogTag::MissionCenter,
                         "Missing mission meta entities are created via initialize joined event!");
  SendState();
}

void MissionCenterEventService::OnJoined(const InfoMeta* info, int syncId) {
  // A second answer to the same join finds a row already there and is ignored, so it cannot reset
  // what has been done since.
  if (!IsCurrent(info) || CurrentMeta()) return;
  // Storing, loading and the decision about blocking share one Write, and each step reads what the
  // one before it has stored.
  MissionCenterMetaDao::Instance().Write([&] {
    Store(*info, syncId);
    LoadMissions();
    const auto meta = CurrentMeta();
    // A player whose level is too low, or whose game does not know one of the missions, waits for the next event. So
    // does a player whose first event had already begun when he came.
    const bool isFirst = !std::exchange(meta->IsFirstEventConsumed, true);
    // The first obstacle that applies is the one that is logged. The exchange above has already
    // marked the first event as consumed, so the last check is made for one event only, whether it
    // blocks or not.
    const char* const obstacle = !CurrentSegment()->IsAllMissionTypesImplemented() || !IsLevelRequirementHasPassed()
                                     ? "mission types or level requirement"
                                 : isFirst && !UserPropertiesDao::Instance().IsSafeToInitializeFirstMissionCenter()
                                     ? "first event initialization"
                                     : nullptr;
    if (obstacle) {
      LogManager::LogInfo(LogTag::MissionCenter, "Event is blocked because of {}.", obstacle);
      // The player has still joined: the row stays, and ComputeState gives Blocked until the time
      // is over and Finished after that.
      meta->IsEventBlocked = true;
    }
    StoreAndSend(meta);
  });
  Refresh();
  // Comes after the Write, because it stores and sends once more if the missions have nothing to
  // wait for.
  TryCheckDependencies();
}
// The usual answer leaves our own progress and claims alone. It takes only the sync id, the
// segment and the missions that have no row yet.
void MissionCenterEventService::OnInfoReceived(const InfoMeta* info, int syncId) {
  if (!IsCurrent(info)) return;
  const auto meta = CurrentMeta();
  if (!meta) return;  // the player has yet to join
  // An overtaken state cannot be kept, so the same answer is handled as a full replacement.
  if (SetMissionCenterStateCommand::IsOvertaken(meta->Id)) return OnSyncNeeded(info, syncId, false);
  MissionCenterMetaDao::Instance().Write([&] {
    meta->SyncId = syncId;
    meta->Segment = info->segment();
    MissionCenterMetaDao::Instance().UpdateEntity(meta);
    // Must come before LoadMissions, which would otherwise create the missing missions with no
    // progress instead of the server's.
    StoreMissions(*info, false);
    LoadMissions();
  });
  Refresh();
  OnCurrentEventChanged();
}
void MissionCenterEventService::OnSyncNeeded(const InfoMeta* info, int syncId, bool isAnyEvent) {
  // The range is checked before the id is narrowed to int; a larger one could otherwise turn into
  // the id of another event.
  const bool isKnown = info && info->eventid() > 0 && info->eventid() <= std::numeric_limits<int>::max() &&
                       MissionCenterEventDao::Instance().FindByPrimaryKey(int(info->eventid()));
  // A full sync may name another event than the current one, as long as the catalogue has it. A
  // plain sync must be about the current one.
  if (isAnyEvent ? !isKnown : !IsCurrent(info)) return;
  Store(*info, syncId);
  OnSynced();
  // Choosing anew loads the missions and tells the listeners by way of SetCurrentEvent, so the
  // steps below are left out.
  if (isAnyEvent) return ChooseEventAnew();
  LoadMissions();
  Refresh();
  OnCurrentEventChanged();
}

// Missions that need another live event wait until the player has seen one that began with this event, or later.
void MissionCenterEventService::TryCheckDependencies() {
  const auto meta = CurrentMeta();
  if (!meta || meta->IsDependenciesSatisfied) return;
  constexpr int secondsBefore = 1800;
  // Half an hour of tolerance: for a start at 10000, an event from 8200 on is early enough.
  const int64_t earliest = CurrentEvent()->StartTime - secondsBefore;
  const auto isThere = [earliest](const MissionEntry& mission) {
    const int type = MissionTypes::LiveEventOf(mission.Type);
    // Type 0 means that the mission needs no live event. An unknown mission gives 0 as well, but
    // is never satisfied.
    if (type == 0) return mission.Type != MissionType::NotImplemented;
    auto* event = GameEventCallbackService::Instance().FindEvent(type);
    return event && event->IsEventShownAndLaterThan(earliest);
  };
  if (!std::ranges::all_of(CurrentSegment()->Missions, isThere)) return;
  LogManager::LogInfo(LogTag::MissionCenter, "Mission center dependency check satisfied");
  // Once set, the flag is stored and sent, and the early return above skips the check from then
  // on.
  meta->IsDependenciesSatisfied = true;
  StoreAndSend(meta);
  Refresh();
}
}  // namespace game
