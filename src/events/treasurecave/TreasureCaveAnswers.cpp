// What the treasure cave makes of the server's answers.
#include "backend/GameBackendService.h"
#include "events/treasurecave/TreasureCaveAnalytics.h"
#include "events/treasurecave/TreasureCaveCommands.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveLevels.h"
#include "events/treasurecave/TreasureCaveRecord.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/LevelDataService.h"

namespace game {
int TreasureCaveEventService::GetMostRecentSyncId(int eventId) {
  // Without a stored record the answer is -1, which the commands then send as their sync id.
  const Meta meta = TreasureCaveMetaDao::Instance().GetMetaEntity(eventId);
  return meta ? meta->SyncId : -1;
}
bool TreasureCaveEventService::IsForCurrentEvent(const Info& info) {
  const int eventId = CurrentEventId();
  // 0 stands for no current event. Without that test, an answer with event id 0 would pass when no
  // event is running.
  if (eventId != 0 && info.eventid() == eventId) return true;
  EventLog::RefusedRecord(GetEventType(), {"", info.eventid()}, eventId, bool(CurrentMeta()));
  return false;
}
void TreasureCaveEventService::OnJoinSuccessReceived(const Info& info, int syncId) {
  // A join may only create the record. If there is one already, a repeated answer changes nothing.
  if (IsForCurrentEvent(info) && !CurrentMeta()) TakeServerRecord(info, syncId, false);
}
void TreasureCaveEventService::OnMetaReceived(const Info& info, int syncId) {
  // The counterpart of OnJoinSuccessReceived: this answer only updates a record that exists, and
  // never creates one.
  if (IsForCurrentEvent(info) && CurrentMeta()) TakeServerRecord(info, syncId, false);
}
void TreasureCaveEventService::OnMetaSyncNeeded(const Info& info, int syncId) {
  if (!IsForCurrentEvent(info)) return;
  // The server's progress has to be in place first, because the check for a lost challenge must
  // judge that and not the old state of the device.
  TakeServerRecord(info, syncId, true);
  TryFinishChallengeIfLost();
}
void TreasureCaveEventService::OnEventFullSyncNeeded(const Info& info, int syncId) {
  EventLog::FullSync(GetEventType());
  const Row event = TreasureCaveEventDao::Instance().FindByPrimaryKey(int(info.eventid()));
  if (!event)
    return LogManager::LogWarning(LogTag::TreasureCave, "Cannot find event data for full sync request! EventId: {0}",
                                  info.eventid());
  // The event becomes the current one before the record is passed on; otherwise IsForCurrentEvent
  // would refuse it.
  SetCurrentEvent(event);
  OnMetaSyncNeeded(info, syncId);
}
bool TreasureCaveEventService::OnJoinChallengeSuccessReceived(const Info& info, int syncId) {
  if (!IsForCurrentEvent(info)) return false;
  // If the server confirms the same try for the second time, its record does not know of the levels that the player has
  // won since.
  const Meta meta = CurrentMeta();
  // Example: the device is in try 2 and the answer confirms try 2. Then the device keeps its
  // steps, and the level change, the reload and the statistics below are not repeated.
  const bool isKnown = meta && meta->IsOnChallenge && info.isonchallenge() && meta->TryCount == info.trycount();
  TakeServerRecord(info, syncId, !isKnown);
  if (isKnown || !IsPlaying()) return IsPlaying();
  TreasureCaveLevels::TryModifyCurrentLevel(*CurrentEventData(), CurrentSegmentIndex(), CurrentStep());
  LevelDataService::Instance().OnLevelReloadRequired();
  GameAnalytics::SendTreasureCaveJoinChallengeData(GetTreasureCaveInfo());
  return true;
}

// `syncAll`: the server's progress replaces that of the device; otherwise the device keeps its own.
void TreasureCaveEventService::TakeServerRecord(const Info& info, int syncId, bool syncAll) {
  // Callers must have passed IsForCurrentEvent, which refuses every record while no event is
  // current.
  const auto& event = *CurrentEventData();
  Meta meta = CurrentMeta();
  if (!meta) {
    meta = std::make_shared<TreasureCaveMetaEntity>(TreasureCaveMetaEntity{.Id = CurrentEventId()});
    // A fresh record has no progress of its own worth keeping.
    syncAll = true;
  }
  meta->SyncId = syncId;
  // An overtaken record gives way to the server even if the caller asked to keep the device's
  // progress.
  if (SetTreasureCaveCommand::IsOvertaken(meta->Id)) {
    meta->IsEventWon = false;
    syncAll = true;
  }
  if (syncAll) {
    TreasureCaveRecord::TakeOver(*meta, info, event);
    // Both steps are made equal so that progress taken from the server is not presented as
    // something new to the player.
    _lastSeenStep = meta->CurrentStep;
  }
  // A running challenge without opponents has not been set up on this device yet. It starts with
  // step 0 as the last one seen.
  const bool isNew = meta->IsOnChallenge && !meta->OpponentData;
  if (isNew) {
    TreasureCaveRecord::BeginChallenge(*meta, event);
    _lastSeenStep = 0;
  }
  TreasureCaveRecord::BlockWhenChanged(*meta, event);
  Store(meta);
  SetTreasureCaveCommand::SettleOvertaking(meta->Id);
  // Only a challenge begun just now is reported back. Other answers are stored without a reply, so
  // the two sides do not keep answering each other.
  if (isNew) StoreAndSend(meta);
}

void TreasureCaveEventService::Store(const Meta& meta) {
  TreasureCaveMetaDao::Instance().InsertOrUpdateEntity(meta);
  UpdateState();
}
void TreasureCaveEventService::StoreAndSend(const Meta& meta) {
  Store(meta);
  // The command copies the fields, so later changes to the record need a command of their own.
  GameBackendService::Instance().Send(std::make_shared<SetTreasureCaveCommand>(*meta));
}
}  // namespace game
