/*
 * Keeps the player's mission center: which state it is in, how far the missions are and what has
 * been claimed. The state is worked out from the event, the stored row and the clock whenever
 * GetState is called, and a change is announced from there. Progress arrives through AddProgress,
 * claims through ClaimMission, ClaimChest or ClaimAll, and all of them store first and then send
 * the whole state. Stages gives a copy for calculations, so code that changes something must call
 * it again to see the result. TryFinish closes the event once nothing is left to claim.
 */
#include "events/missioncenter/MissionCenterEventService.h"

#include <algorithm>
#include <limits>

#include "analytics/RecordSources.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/events/MissionCenterRecords.h"
#include "database/dao/UserPropertiesDao.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/missioncenter/MissionBanners.h"
#include "events/missioncenter/MissionCenterCommands.h"
#include "events/missioncenter/MissionCenterFlowTasks.h"
#include "events/missioncenter/MissionCenterInfoDialog.h"
#include "events/missioncenter/MissionTrackers.h"
#include "events/missioncenter/MissionTypes.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneActionService.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "ui/IndicatorView.h"
#include "ui/dialogs/DialogService.h"

namespace game {
using enum MissionCenterEventState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::MissionCenter, [] {
  InitializeService<MissionCenterEventService>();
  MissionBanners::Instance();
}}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::MissionCenter,
                                         .EventType = EventType::MissionCenter,
                                         .Template = "MissionCenterEventDisplay",
                                         .LockedTemplate = nullptr,
                                         .Name = "mission_center"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::MissionCenter, EventType::MissionCenter, DisplayType::MissionCenter}};
// Gives 0 when the event is not being played, also while the player waits to join or to claim.
const Listed<ActiveEventSource> Active{
    {.At = ActiveEventSource::Place::MissionCenter, .Key = "mission_center", .EventId = [] {
  auto& center = MissionCenterEventService::Instance();
  return center.IsPlaying() ? center.CurrentEventId() : 0;
}}};
}  // namespace

int MissionCenterEventService::UnlockLevel() const {
  return LevelDependencies::MissionCenter;
}

// More than a getter: on a change it may store, send, take over earlier progress and call the
// listeners.
MissionCenterEventState MissionCenterEventService::GetState() {
  const auto now = ComputeState();
  if (now == _state) return now;
  LogManager::LogInfo(LogTag::MissionCenter, "Mission center service state updated: {0} -> {1}", int(_state), int(now));
  // Set before anything below runs. Code called from there may ask for the state again and must
  // find no change, or it would start all of this once more.
  _state = now;
  if (now == Playing) {
    const auto meta = CurrentMeta();
    if (std::exchange(meta->IsEventFinished, false)) StoreAndSend(meta);  // set while the clock was ahead
    TakeOverEarlierProgress();
  }
  OnCurrentEventChanged();
  // Not `now`, because the calls above may have moved the state on.
  return _state;
}
// The order of the checks matters, since each one relies on those before it. A blocked or waiting
// event goes straight to Finished when its time is over, with no claiming in between.
MissionCenterEventState MissionCenterEventService::ComputeState() const {
  const Row event = CurrentEvent();
  const auto meta = CurrentMeta();
  const bool isOver = RemainingTime() <= 0;
  // Without a row, an event whose time is over can no longer be joined.
  if (!event || (isOver && !meta)) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  if (!meta) return WaitingForJoin;
  if (meta->IsEventBlocked) return isOver ? Finished : Blocked;
  if (!meta->IsDependenciesSatisfied) return isOver ? Finished : WaitingForMissionDependencies;
  // Completing all missions ends the playing early, even if there is time left.
  if (!isOver && !Stages().IsAllMissionsCompleted()) return Playing;
  // The flag for this session goes before the stored one, so an event that has just finished can
  // still be opened until the next level starts.
  return _staysFinished ? ShowingFinished : meta->IsEventFinished ? Finished : WaitingForClaim;
}
bool MissionCenterEventService::CanShowInfoDialog() {
  const auto state = GetState();
  // Relies on the order of the enum: the states from Playing to ShowingFinished are those with a
  // dialog.
  return state >= Playing && state <= ShowingFinished;
}
bool MissionCenterEventService::IsOpenAndAvailable() {
  return GetState() == WaitingForMissionDependencies || CanShowInfoDialog();
}
bool MissionCenterEventService::CanBlockOthersInSamePlace() {
  const auto state = GetState();
  return state == WaitingForJoin || state == WaitingForMissionDependencies;
}

const MissionCenterSegment* MissionCenterEventService::CurrentSegment() const {
  // Null means that the player has not joined. The index in the row may be out of range, as
  // Segment takes the nearest one.
  const auto meta = CurrentMeta();
  return meta ? &CurrentEventData()->Segment(meta->Segment) : nullptr;
}
// Goals come from the event data, progress and claims from the stored missions. The entries follow
// the order of _missions, and changing the copy changes nothing here.
MissionCenterStages MissionCenterEventService::Stages() const {
  const auto* segment = CurrentSegment();
  if (!segment) return {};
  MissionCenterStages stages{.Missions = {}, .ClaimedChests = CurrentMeta()->ChestClaimState};
  for (const Mission& mission : _missions) {
    const auto found = std::ranges::find(segment->Missions, mission->MissionType, &MissionEntry::Type);
    // A stored mission that the segment does not have is left out.
    if (found == segment->Missions.end()) continue;
    MissionEntry& entry = stages.Missions.emplace_back(*found);
    entry.Progress = mission->MissionProgress;
    entry.LastClaimedStage = mission->LastClaimedStage;
  }
  return stages;
}
std::vector<RewardData> MissionCenterEventService::ChestRewards(int chest) const {
  const auto* segment = CurrentSegment();
  return segment ? segment->ChestRewards(chest) : std::vector<RewardData>();
}
// A copy of the present moment for analytics, so it matters whether it is taken before or after a
// change.
MissionCenterInfo MissionCenterEventService::Info() const {
  const auto* segment = CurrentSegment();
  if (!segment) return {};
  MissionCenterInfo info{.EventId = CurrentMeta()->Id,
                         .SegmentIndex = CurrentMeta()->Segment,
                         .EventKey = CurrentEventData()->EventKey(),
                         .Variant = CurrentEventData()->Variant(),
                         .Missions = {},
                         .ChestRewards = segment->Chests.CurrentRewards()};
  for (const MissionEntry& each : Stages().Missions)
    info.Missions.push_back({int(each.Type), each.Progress, {each.Goals.begin(), each.Goals.end()}});
  return info;
}

void MissionCenterEventService::Initialize() {
  EventServiceBase::Initialize();
  MissionTrackers::Instance();
  // After a sleep, TryFinish waits for the next second, because only then is the clock right again.
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool isAwake) { _wasAsleep |= isAwake; }});
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] {
    // The flag is cleared as it is read, so one awakening leads to one attempt.
    if (std::exchange(_wasAsleep, false)) TryFinish();
  }});
}
void MissionCenterEventService::OnMainSceneInitialize() {
  // The event has to be chosen first, as everything below is about the current one.
  ChooseEvent();
  TryCheckDependencies();
  // A mission may wait for an event that the player is just about to see.
  _displayInitialized = MainSceneActionService::Instance().OnDisplayInitialized.Subscribe(
      {this, [this](DisplayType, const Ref<DisplayBase>&) {
    if (GetState() == WaitingForMissionDependencies) TryCheckDependencies();
  }});
  // This call also renews _state, which the range check below then reads directly. Somebody who
  // has yet to join asks to join; somebody who takes part asks for news. An overtaken state needs
  // the answer whatever the event's state is.
  if (GetState() == WaitingForJoin)
    Join();
  else if ((_state >= WaitingForMissionDependencies && _state <= WaitingForClaim) ||
           SetMissionCenterStateCommand::IsOvertaken(CurrentEventId()))
    AskForInfo();
  TryFinish();
}
void MissionCenterEventService::OnLevelStart() {
  // Has to come before the flags are cleared. An event that finishes here sets _staysFinished, and
  // the next line takes it back, so the tile does not outlast the start of the level.
  TryFinish();
  _staysFinished = _hasNewChests = false;
  Refresh();
}
// The tasks are checked one by one, so more than one can be registered.
void MissionCenterEventService::OnLevelEnd() {
  if (IsJoinNews()) MissionCenterFlowTasks::RegisterJoin();
  if (ShouldForceClaim()) MissionCenterFlowTasks::RegisterForceClaim();
  if (AreThereNewChests()) MissionCenterFlowTasks::RegisterInfo();
}

// If the catalogue has no running mission center, the player will join the next one from its beginning.
void MissionCenterEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  auto& player = UserPropertiesDao::Instance();
  // Set once and never taken back here. OnJoined reads it to decide whether the first event may be
  // played.
  if (!player.IsSafeToInitializeFirstMissionCenter() && !ActiveEvent())
    player.IsSafeToInitializeFirstMissionCenter.Set(true);
  isCurrentEventChanged ? ChooseEventAnew() : ChooseEvent();
}
void MissionCenterEventService::OnCurrentEventShown() {
  if (GetState() == WaitingForJoin) Join();
}
void MissionCenterEventService::ChooseEventAnew() {
  // Drops the present event first. Null leaves _lastEventId alone, so the same event can come back
  // with its flags.
  SetCurrentEvent(nullptr);
  ChooseEvent();
}
bool MissionCenterEventService::IsOverForPlayer() {
  // While the state is overtaken, the server's answer may still change the outcome, so the event
  // is not over yet.
  return GetState() == Finished && !SetMissionCenterStateCommand::IsOvertaken(CurrentEventId());
}
void MissionCenterEventService::ChooseEvent() {
  if (TryChooseEvent(LogTag::MissionCenter, "Mission center event entry for latest joined meta entry is null!") &&
      CurrentEvent() && !CurrentMeta())
    AskForInfo();  // the player may have joined it on another device
}
// Going from event 7 to null and back to 7 keeps the flags; going on to 8 clears them. The
// missions are loaded after the base class has the new event, because they are looked up by its
// id.
void MissionCenterEventService::SetCurrentEvent(const Row& event) {
  // The same event may come back at once, with other data. Then these flags stay.
  if (event && std::exchange(_lastEventId, event->Id) != event->Id) _staysFinished = _isEndSeen = _hasNewChests = false;
  CatalogueEventServiceBase::SetCurrentEvent(event);
  LoadMissions();
  Refresh();
  OnCurrentEventChanged();
}

// Counts only what the player has done since the event began, and only if he has no progress in it yet.
void MissionCenterEventService::TakeOverEarlierProgress() {
  auto& earlier = MissionCenterPreEventDao::Instance();
  const int64_t start = CurrentEvent()->StartTime;
  // One mission with progress is enough to leave the earlier entries out, as they might be counted
  // twice.
  const bool isNew = std::ranges::none_of(_missions, [](const Mission& each) { return each->MissionProgress > 0; });
  bool hasChanged = false;
  earlier.Write([&] {
    for (const MissionEntry& entry : isNew ? Stages().Missions : std::vector<MissionEntry>()) {
      if (!MissionTypes::IsRecordedBeforeEvent(entry.Type)) continue;
      // Stops at the last goal: 25 recorded for a goal of 20 count as 20.
      const int progress = std::clamp(earlier.GetTotalProgress(entry.Type, start), 0, entry.Goals.back());
      if (progress == 0) continue;
      SetProgress(entry.Type, progress);
      hasChanged = true;
    }
    // Done even if nothing was taken over, so that the entries cannot count for a later event.
    earlier.DeleteAllProgressEntries();
    // One message for all missions, inside the same Write as their progress.
    if (hasChanged) SendState();
  });
  if (hasChanged) Refresh();
}
// The type must be one of _missions. Nothing is sent from here, so callers can set several
// missions and then send once.
void MissionCenterEventService::SetProgress(MissionType type, int progress) {
  const auto found = std::ranges::find(_missions, type, [](const Mission& each) { return each->MissionType; });
  (*found)->MissionProgress = progress;
  MissionCenterMissionMetaDao::Instance().UpdateEntity(*found);
}

void MissionCenterEventService::AddProgress(MissionType type, int progress, int64_t time) {
  if (progress <= 0)
    return LogManager::LogError(LogTag::MissionCenter, "Unexpected progress amount for {0} mission! Progress: {1}.",
                                int(type), progress);
  // Outside the event, only types that are recorded beforehand are kept, for
  // TakeOverEarlierProgress. The rest is dropped.
  if (!IsPlaying()) {
    if (MissionTypes::IsRecordedBeforeEvent(type))
      MissionCenterPreEventDao::Instance().AddProgressEntry(type, progress, time);
    return;
  }
  // The copy keeps the old values until the end, where the number of chests is compared with it.
  const auto before = Stages();
  const auto entry = std::ranges::find(before.Missions, type, &MissionEntry::Type);
  if (entry == before.Missions.end()) return;
  // Progress that was reached stays, even if a new race begins with its first stage.
  const int64_t wanted = AsksHowFar(type) ? progress : int64_t(entry->Progress) + progress;
  // With progress 8, a last goal of 10 and 5 more, `wanted` is 13 and this is 10. The sum is made
  // in 64 bits so that it cannot overflow.
  const int now = int(std::min<int64_t>(wanted, entry->Goals.back()));
  // Also ends here once the last goal is reached, or when a mission that asks how far reports less
  // than before.
  if (now <= entry->Progress) return;
  LogManager::LogInfo(LogTag::MissionCenter, "{0} mission progress updated! Old: {1}, New: {2}.", int(type),
                      entry->Progress, now);
  // Also what goes beyond the last goal.
  const int total = int(std::min<int64_t>(wanted, std::numeric_limits<int>::max()));
  // Sent before the change, so that Info still has the old progress.
  GameAnalytics::SendMissionCenterProgressData(Info(), int(type), entry->Progress, progress, total);
  MissionCenterMetaDao::Instance().Write([&] {
    SetProgress(type, now);
    SendState();
  });
  // The listeners get the entry with its old progress beside the new one, and can tell from both
  // which goals were passed.
  OnMissionProgress(*entry, int(entry - before.Missions.begin()), now);
  Refresh();
  // Compares the chests before and after. The flag is only ever raised here; opening the dialog or
  // starting a level clears it.
  _hasNewChests |= Stages().ClaimCapableChests().size() > before.ClaimCapableChests().size();
  OnCurrentEventChanged();
  // Missions about levels hear of a won level only after OnLevelEnd.
  if (MissionTypes::IsLevelDependent(type) && AreThereNewChests()) MissionCenterFlowTasks::RegisterInfo();
}

// The finger can only be shown while the dialog's own tutorial is still due.
bool MissionCenterEventService::ShouldShowTutorial() {
  return ShouldShowDialogTutorial() && !CurrentMeta()->IsFingerTutorialShown;
}
void MissionCenterEventService::SetTutorialAsShown() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  // Kept on this device only, unlike the dialog tutorial below, which is also sent to the server.
  meta->IsFingerTutorialShown = true;
  MissionCenterMetaDao::Instance().UpdateEntity(meta);
}
bool MissionCenterEventService::ShouldShowDialogTutorial() {
  return IsPlaying() && CurrentMeta()->IsWaitingForTutorial;
}
void MissionCenterEventService::SetDialogTutorialAsShown() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  meta->IsWaitingForTutorial = false;
  StoreAndSend(meta);
}
// A player who has not joined has no tutorial that a banner could disturb.
bool MissionCenterEventService::CanShowProgressBanner() const {
  const auto meta = CurrentMeta();
  return !meta || !meta->IsWaitingForTutorial;
}

IndicatorData MissionCenterEventService::GetIndicatorData() {
  const auto meta = CurrentMeta();
  if (!meta) return IndicatorData::Off();
  const auto state = GetState();
  const auto stages = Stages();
  // While the event is played, only chests that can be claimed in the normal way count. Afterwards
  // those that a forced claim would give count too.
  const int chests = int((state == Playing ? stages.ClaimableChests() : stages.ClaimCapableChests()).size());
  // If the player last saw one claimable mission and there are two now, that is news. A chest to
  // claim goes before it.
  const bool hasNewMissions =
      state == Playing && chests == 0 && stages.ClaimableMissionCount() > meta->LastSeenClaimableMissionCount;
  const bool isEndNews = !_isEndSeen && state >= WaitingForClaim && chests == 0;
  // An exclamation mark wins over the number of chests, so an event whose dialog has never been
  // opened does not show a count.
  if (CurrentEvent()->SeenState != IndicatorState::Seen || hasNewMissions || isEndNews)
    return IndicatorData::RedExclamation();
  return chests > 0 && state <= WaitingForClaim ? IndicatorData::GreenCount(chests) : IndicatorData::Off();
}
bool MissionCenterEventService::IsClaimDue() {
  return _hasNewChests || (GetState() == WaitingForClaim && !Stages().ClaimCapableChests().empty());
}
bool MissionCenterEventService::IsJoinNews() {
  // Shown means that the tile has been seen but the dialog not yet opened, which sets Seen.
  return IsPlaying() && CurrentEvent()->SeenState == IndicatorState::Shown;
}
// Only when the time is over. A player who completed everything early can still claim by hand.
// While the last state is in doubt, ClaimChest would give nothing, so the dialog is not forced
// open either.
bool MissionCenterEventService::ShouldForceClaim() {
  if (GetState() != WaitingForClaim || RemainingTime() > 0) return false;
  return !Stages().IsNothingLeft() && !SetMissionCenterStateCommand::IsInDoubt(CurrentEventId());
}
bool MissionCenterEventService::AreThereNewChests() {
  const auto state = GetState();
  if (state != Playing && state != WaitingForClaim) return false;
  const auto stages = Stages();
  // Counted against what the player saw when he last opened the dialog or claimed.
  const int news = int(stages.ClaimCapableChests().size()) - CurrentMeta()->LastSeenClaimCapableChestCount;
  // One new chest is not enough to interrupt the player unless the last stage is reached. From 0
  // to 1 gives false in the middle of the event, from 0 to 2 gives true.
  return news > 1 || (news == 1 && stages.IsChestClaimCapable(MaxMissionStage));
}

void MissionCenterEventService::OpenInfoDialog(bool isForceClaim) {
  if (!CanShowInfoDialog()) return;
  GameAnalytics::SendMissionCenterDialogOpenData(Info(), isForceClaim);
  // Read before the event is marked as seen below; otherwise it would never be the first time.
  const bool isFirst = CurrentEvent()->SeenState != IndicatorState::Seen;
  DialogService::Instance().OpenDialog<MissionCenterInfoDialog>("Dialogs/MissionCenter/MissionCenterInfoDialog",
                                                                isFirst, isForceClaim);
  SetEventIndicatorState(IndicatorState::Seen);
  _isEndSeen |= GetState() >= WaitingForClaim;
  _hasNewChests = false;
  const auto meta = CurrentMeta();
  const auto stages = Stages();
  // What the player sees now is no longer news. Both counts are kept on this device, and
  // GetIndicatorData and AreThereNewChests compare with them.
  meta->LastSeenClaimableMissionCount = stages.ClaimableMissionCount();
  meta->LastSeenClaimCapableChestCount = int(stages.ClaimCapableChests().size());
  MissionCenterMetaDao::Instance().UpdateEntity(meta);
  OnCurrentEventChanged();
}

// False if the mission is not in the segment, the stage is already claimed, or its goal is not
// reached. Nothing is changed then, so calling it twice does no harm.
bool MissionCenterEventService::ClaimMission(MissionType type, int stage, bool isForceClaim) {
  const auto found = std::ranges::find(_missions, type, [](const Mission& each) { return each->MissionType; });
  const auto stages = Stages();
  const auto entry = std::ranges::find(stages.Missions, type, &MissionEntry::Type);
  if (entry == stages.Missions.end() || entry->IsClaimedForStage(stage) || !entry->IsCompletedForStage(stage))
    return false;
  // Sent first, so that it describes the state before the claim.
  GameAnalytics::SendMissionCenterMissionClaimData(Info(), isForceClaim, stage, int(type));
  const auto meta = CurrentMeta();
  MissionCenterMetaDao::Instance().Write([&] {
    (*found)->LastClaimedStage = stage;
    MissionCenterMissionMetaDao::Instance().UpdateEntity(*found);
    // Stages is called again, because the claim just made lowers the count.
    meta->LastSeenClaimableMissionCount = Stages().ClaimableMissionCount();
    StoreAndSend(meta);
  });
  return true;
}
// An empty result means that nothing was claimed, for instance because the chest is already taken.
std::vector<RewardData> MissionCenterEventService::ClaimChest(int chest, bool isForceClaim) {
  const auto stages = Stages();
  // A forced claim accepts a chest that is within reach, while an ordinary one needs it to be
  // claimable already.
  if (isForceClaim ? !stages.IsChestClaimCapable(chest) : !stages.IsChestClaimable(chest)) return {};
  // As long as it is unclear what the server has stored, nothing is paid and the chest stays
  // unmarked, so it can be claimed later.
  if (SetMissionCenterStateCommand::IsInDoubt(CurrentEventId())) return {};
  const std::vector<RewardData> rewards = ChestRewards(chest);
  const auto meta = CurrentMeta();
  // Handed to ClaimRewards instead of being called here, so that paying and marking stay together.
  // Chest 2 sets the bit with the value 4.
  const auto mark = [&] {
    meta->ChestClaimState |= 1 << chest;
    meta->LastSeenClaimCapableChestCount = int(Stages().ClaimCapableChests().size());
    StoreAndSend(meta);
  };
  // Taken before the claim, like `stages`, so that analytics sees what the player had when he
  // claimed.
  const MissionCenterInfo info = Info();
  ClaimService::Instance().ClaimRewards(rewards, mark,
                                        {.Reason = ClaimReason{"MissionCenter", chest + 1}, .IsSeenArriving = true});
  // Campaigns know the event by this spelling.
  if (chest == MaxMissionStage) AppsFlyerService::Instance().SendEvent({.Name = "misson_center_complete"});
  GameAnalytics::SendMissionCenterChestClaimData(info, chest, stages.CapableStage(), isForceClaim);
  // The last chest may be what finishes the event. This comes before the listeners are called, so
  // they find the final state.
  TryFinish();
  OnCurrentEventChanged();
  return rewards;
}
std::vector<RewardData> MissionCenterEventService::ClaimAll() {
  // The copy fixes the range of stages and stays as it was while the claims below change the
  // missions.
  const auto stages = Stages();
  std::vector<RewardData> all;
  MissionCenterMetaDao::Instance().Write([&] {
    // Each claim calls SendState, also through TryFinish. With the lock held these calls do
    // nothing, and the server gets one state with all claims instead of a row of partial ones.
    LockHold claiming = _isClaimingAll.Hold();
    // Stages go upwards, since a mission remembers only the last one it claimed. Missions already
    // claimed for a stage are turned down by ClaimMission, so the loop need not look for them.
    for (int stage = stages.CurrentStage(); stage <= std::min(stages.CapableStage(), MaxMissionStage); ++stage)
      for (const MissionEntry& mission : stages.Missions) ClaimMission(mission.Type, stage, true);
    // Chests come after the missions that fill them.
    for (const int chest : stages.ClaimCapableChests())
      std::ranges::copy(ClaimChest(chest, true), std::back_inserter(all));
    // Has to come before SendState, which would return at once while the lock is held. The Write
    // is still open, so the state is sent as part of it.
    claiming.Release();
    if (CurrentMeta()) SendState();
  });
  return all;
}

// Finishes the event when nothing is left to claim.
void MissionCenterEventService::TryFinish() {
  // Can be called at any time: it does nothing unless the event waits for claims and none is left.
  // When it has run once, the state is no longer WaitingForClaim.
  if (GetState() != WaitingForClaim || !Stages().IsNothingLeft()) return;
  const auto meta = CurrentMeta();
  LogManager::LogInfo(LogTag::MissionCenter, "Finishing event... Old EventId: {0}", meta->Id);
  meta->IsEventFinished = true;
  // Set before Refresh, so that the next state is ShowingFinished. Without it the tile would
  // vanish while the player is still looking at the result.
  _staysFinished = true;
  StoreAndSend(meta);
  GameAnalytics::SendMissionCenterFinishData(meta->Id);
  Refresh();
}
}  // namespace game
