#include "modes/merge/MergeEventService.h"

#include <algorithm>

#include "analytics/RecordSources.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "assets/content/AssetCleanupService.h"
#include "events/SetupEvents.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "modes/merge/DelimitedIntPairStore.h"
#include "modes/merge/MergeAnalytics.h"
#include "modes/merge/MergeCommands.h"
#include "modes/merge/MergeContent.h"
#include "modes/merge/MergeFlow.h"
#include "modes/merge/MergeLook.h"
#include "player/InventoryService.h"
#include "player/PaidClaims.h"

namespace game {
using enum MergeState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::Merge, InitializeService<MergeEventService>}};

int PlayedEventId() {
  auto& event = MergeEventService::Instance();
  return event.IsPlaying() ? event.CurrentEventId() : 0;
}
void AddToLevelEnd(Payload& info) {
  const auto& event = MergeEventService::Instance();
  info.Add("merge_current_stage", event.CurrentStage()).Add("merge_energy_count", event.EnergyCount());
}
const Listed<ActiveEventSource> Active{
    {.At = ActiveEventSource::Place::Merge, .Key = "merge", .EventId = PlayedEventId, .AddToLevelEnd = AddToLevelEnd}};

const Listed<LevelLoss> Energy{
    {0, "RewardDisplay/MergeEnergy", [] { return int(MergeEventService::Instance().IsPlaying()); }}};

PaidClaims Paid(int eventId) {
  return {"merge", eventId};
}
}  // namespace

int MergeEventService::UnlockLevel() const {
  const auto* event = CurrentEventData();
  return event ? event->UnlockLevel() : 0;
}
bool MergeEventService::IsOpenAndAvailable() {
  const MergeState state = GetState();
  return state == WaitingForLevelRequirement || (state >= WaitingForTutorial && state <= WaitingForClaim);
}
bool MergeEventService::IsReadyToOpenFirstTime() {
  const MergeState state = GetState();
  return state == WaitingForJoin || state == WaitingForTutorial || state == WaitingForStart;
}
bool MergeEventService::CanBlockOthersInSamePlace() {
  const MergeState state = GetState();
  return state == WaitingForJoin || state == WaitingForStart;
}

MergeEventMetaEntity MergeEventService::Meta() const {
  const Record record = CurrentMeta();
  return record ? *record : MergeEventMetaEntity();
}
int MergeEventService::GetEnergyClaimCount(EnergyClaimSource source) const {
  return DelimitedIntPairStore::GetValue(Meta().EnergyClaimCounts, int(source));
}
int MergeEventService::CurrentStage() const {
  const Record record = CurrentMeta();
  return record ? int(Paid(record->Id).Kept()) : 0;
}
bool MergeEventService::IsAllStepsCompleted() const {
  return CurrentMeta() && CurrentStage() >= CurrentEventData()->StepCount();
}

MergeState MergeEventService::FindState() const {
  const Row event = CurrentEvent();
  const Record record = CurrentMeta();
  if (!event) return NotAvailable;
  if (!record) return WaitingForJoin;
  const bool isTimeUp = RemainingTime() < 1;
  if (record->IsCompleted || (isTimeUp && !record->HasSeenJoinDialog)) return Finished;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (!MergeContent::Instance().IsReady(event->DlcKey)) return WaitingForDLC;
  if (isTimeUp) return WaitingForClaim;
  if (record->IsWaitingForTutorial) return WaitingForTutorial;
  return record->HasSeenJoinDialog ? Playing : WaitingForStart;
}
MergeState MergeEventService::GetState() {
  const MergeState state = FindState(), before = std::exchange(_state, state);
  if (state == before) return state;
  LogManager::LogInfo(LogTag::Merge, "Merge Event State changed from {0} to {1}", EnumName(before), EnumName(state));
  RewardConditions::Instance().SetCanShowEnergy(state == Playing || state == WaitingForClaim);
  OnCurrentEventChanged();
  return _state;
}
bool MergeEventService::IsLastChance() {
  if (GetState() != WaitingForClaim) return false;
  const MergeBoard board = Board();
  return EnergyCount() > 0 || board.HasClaimable() || board.HasPair();
}

bool MergeEventService::IsSurelyOver() const {
  const Row event = CurrentEvent();
  return event && TimeService::Instance().IsSurelyPast(event->FinishTime);
}
bool MergeEventService::IsOverForPlayer() {
  return GetState() == Finished && !SetMergeStateCommand::IsOvertaken(CurrentEventId());
}
void MergeEventService::Initialize() {
  EventServiceBase::Initialize();
  ClaimService::Instance().SetEnergyTaker(
      {this, [this](int amount, EnergyClaimSource source, const ClaimReason& reason) {
    ClaimEnergy(amount, source, reason);
  }});
  _contentReady = MergeContent::Instance().OnReady.Subscribe({this, [this] {
    Refresh();
    OnCurrentEventChanged();
  }});
  ChooseEvent();
}
void MergeEventService::ChooseEvent() {
  if (_board.IsLocked() && CurrentEvent()) return;
  const int before = CurrentEventId();
  TryChooseEvent(LogTag::Merge, "Merge event entry for latest joined meta entry is null.");
  if (CurrentEventId() != before) {
    _finale.reset();
    _isRewardTutorialActive = false;
    if (auto* look = MergeLookService::Find()) look->SetLook(nullptr);
    OnCurrentEventChanged();
  }
  const Row event = CurrentEvent();
  if (event && event->DlcKey.empty())
    LogManager::LogWarning(LogTag::Merge, "Merge event {} cannot be played: it has no dlcKey", event->Id);
  if (event && !CurrentMeta()) GetInfo();
  if (event && !event->DlcKey.empty() && GetState() != Finished)
    MergeContent::Instance().Request(event->DlcKey);
  else
    MergeContent::Instance().Release();
  Refresh();
}
void MergeEventService::OnCatalogueStored(bool) {
  ChooseEvent();
}
void MergeEventService::OnMainSceneInitialize() {
  SettleLostEvent();
  ChooseEvent();
  if (CurrentMeta() && !IsOverForPlayer()) GetInfo();
  auto& events = MergeEventDao::Instance();
  if (const Row next = events.GetNextEntry(CurrentEventId())) MergeContent::Instance().RequestEarly(next->DlcKey);
  AssetCleanupService::DeletePastGroups("merge", events.GetAllEntries(), CurrentEventId());
}
// When the time is up and the event's pictures are gone, nobody can finish it, and no later event would ever begin.
void MergeEventService::SettleLostEvent() {
  const auto& content = AssetManagementService::Instance();
  if (GetState() != WaitingForDLC || !IsSurelyOver() || !content.IsCatalogInitialized(DLCCatalogType::Feature)) return;
  const std::string group = CurrentEvent()->DlcKey;
  if (content.IsAssetDownloaded(group) || (!content.GetDependencies(group).empty() && !NewEvent())) return;
  FinishEvent();
  if (const auto finale = TakeFinale()) MergeFlow::RegisterSettled(*finale);
}

void MergeEventService::Store(const Record& record) {
  MergeEventMetaDao::Instance().InsertOrUpdateEntity(record);
}

void MergeEventService::AddEnergyClaim(MergeEventMetaEntity& record, EnergyClaimSource source, int amount) {
  const auto add = [&](EnergyClaimSource to) {
    const int before = DelimitedIntPairStore::GetValue(record.EnergyClaimCounts, int(to));
    record.EnergyClaimCounts = DelimitedIntPairStore::SetValue(
        record.EnergyClaimCounts, int(to), std::clamp(before, 0, MergeEventData::MaxEnergy) + amount);
  };
  add(source);
  if (source != EnergyClaimSource::Total) add(EnergyClaimSource::Total);
}
// Once the player has joined, energy counts until he has completed the event, whatever the event still waits for.
void MergeEventService::ClaimEnergy(int amount, EnergyClaimSource source, const ClaimReason& reason) {
  const Record record = CurrentMeta();
  if (!record || record->IsCompleted || amount < 1) return;
  const int gain = std::min(amount, MergeEventData::MaxEnergy - record->EnergyCount);
  record->EnergyCount += gain;
  AddEnergyClaim(*record, source, gain);
  if (source == EnergyClaimSource::RewardedItem) {  // the player has seen it on the board
    record->LastSeenEnergyCount = record->EnergyCount;
    record->LastShownInfoDialogTotalEnergy = GetEnergyClaimCount(EnergyClaimSource::Total);
  }
  Store(record);
  SendState();
  GameAnalytics::SendMergeEnergyClaimEvt(reason, gain);
  OnEnergyChanged();
}
void MergeEventService::OnLevelWon(int) {
  const Record record = CurrentMeta();
  if (!record || !record->HasSeenJoinDialog || RemainingTime() < 1 || record->IsCompleted) return;
  ClaimEnergy(1, EnergyClaimSource::Level, {"MergeEventEnergyLevelClaim"});
  if (IsPlaying()) MergeFlow::RegisterProgress(1);
}
void MergeEventService::OnLevelEnd() {
  MergeFlow::RegisterDialogs();
}

void MergeEventService::OnJoinDialogShown() {
  const Record record = CurrentMeta();
  SetEventIndicatorState(IndicatorState::Seen);
  if (!record || record->HasSeenJoinDialog || record->IsCompleted) return;
  MergeEventMetaDao::Instance().Write([&] {
    const auto& event = *CurrentEventData();
    // The lesson of the board throws two items, each for one energy.
    const int energy =
        std::max(event.InitialEnergy(record->IsWaitingForTutorial), record->IsWaitingForGameplayTutorial ? 2 : 0);
    const MergeBoard board(event.InitialBoard(), event);
    record->BoardData = board.Text();
    NoteSeen(*record, board);
    record->HasSeenJoinDialog = true;
    record->IsWaitingForTutorial = false;
    Store(record);
    ClaimEnergy(energy, EnergyClaimSource::Total, {"MergeEventInitialEnergyClaim"});
    SendState();
  });
  GameAnalytics::SendMergeStartEvt();
  Refresh();
  OnUpdateDisplayViewNeeded();
}
void MergeEventService::SetMainTutorialAsShown() {
  const Record record = CurrentMeta();
  if (!record || !std::exchange(record->IsWaitingForGameplayTutorial, false)) return;
  Store(record);
  SendState();
}

int MergeEventService::GetLastSeenItemIndex(int treeId) const {
  return DelimitedIntPairStore::GetValue(Meta().LastSeenTreeIndices, treeId);
}
void MergeEventService::SetLastSeenItemPosition(glm::ivec2 cell) {
  const Record record = CurrentMeta();
  if (!record || record->LastSelectedItemPosition == cell) return;
  record->LastSelectedItemPosition = cell;
  Store(record);
}
bool MergeEventService::ShouldShowIndicator() {
  constexpr int muchEnergy = 50;
  const MergeState state = GetState();
  if (state == WaitingForTutorial || state == WaitingForStart) return true;
  if (state != Playing && state != WaitingForClaim) return false;
  const auto record = Meta();
  const bool isNew = record.LastSeenEnergyCount != record.EnergyCount && record.EnergyCount >= muchEnergy;
  return (isNew && !MergeFlow::IsProgressWaiting()) || IsLastChance();
}
bool MergeEventService::ShouldShowInfoDialogForce() const {
  constexpr int veryMuchEnergy = 100;
  return std::abs(GetEnergyClaimCount(EnergyClaimSource::Total) - Meta().LastShownInfoDialogTotalEnergy) >
         veryMuchEnergy;
}
void MergeEventService::OnInfoDialogShown() {
  const Record record = CurrentMeta();
  if (!record) return;
  record->LastShownInfoDialogTotalEnergy = GetEnergyClaimCount(EnergyClaimSource::Total);
  record->LastSeenEnergyCount = record->EnergyCount;
  Store(record);
  SendState();
  OnUpdateDisplayViewNeeded();
}
void MergeEventService::OnInfoDialogClosed() {
  if (CurrentMeta()) SendState();
}
}  // namespace game
