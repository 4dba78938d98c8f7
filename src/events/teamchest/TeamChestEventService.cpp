/*
 * Decides which team chest event the player is in and what he can do in it. State() derives a
 * single state from the stored row, the event's seen state, the player's level and team, and the
 * time, and most questions of the tile, the dialogs and the flow rest on it. Most changes are made
 * in the row and handed to Store, which saves it and notifies subscribers. A level passes through
 * OnLevelStart or OnLevelResume, then Collect for each ball, OnLevelWon if it is won, and
 * OnLevelEnd, which registers the dialogs that are due.
 */
#include "events/teamchest/TeamChestEventService.h"

#include "database/dao/GeneralDao.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/teamchest/TeamChestFlow.h"
#include "events/teams/TeamItems.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/items/EventItem.h"
#include "levels/data/ItemTypeService.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "social/teams/SocialService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum TeamChestState;

namespace {
TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}
const Listed<LiveEvent> Event{{LiveEvent::Place::TeamChest, InitializeService<TeamChestEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::TeamChest,
                                         .EventType = EventType::TeamChest,
                                         .Template = "TeamChestEventDisplay",
                                         .LockedTemplate = "TeamChestLockedDisplay",
                                         .Name = "team_goal"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::TeamChest, EventType::TeamChest, DisplayType::TeamChest, "TeamChestTutorialDialog"}};
// The lambdas look the service up when they are called, not while these static objects are being
// constructed.
const Listed<EventItem> Ball{{EventItem::Place::TeamChest, ItemTypeService::TeamChestBallItemIndex,
                              "Items/EventMatchItem", [] { return Chest().ItemCount(); },
                              [] { return Chest().GainedInLevel(); }, [] { Chest().Collect(); }}};

// The numbers must rise with time, because TakeReminder compares the stored one with the one that
// is due.
enum Reminder { None, WhilePlaying, AfterEnd };  // as stored
}  // namespace

int TeamChestEventService::UnlockLevel() const {
  return LevelDependencies::TeamChest;
}
// The order of the checks is the rule, since each answer assumes that none above it applied. A
// player without a team gets WaitingForTeamJoin even if his balls belong to a former team, and
// even after the event's end. Callers compare states with >=, so the order of the enumerators
// matters too.
TeamChestState TeamChestEventService::State() const {
  const Meta meta = CurrentMeta();
  // Callers rely on this line: any state but NotAvailable means that CurrentMeta() and Segment()
  // are not null, and they dereference them without another check.
  if (!meta || !Segment() || meta->State == TeamChestEventState::Completed) return NotAvailable;
  if (CurrentEvent()->SeenState == IndicatorState::NotShown) return NotShown;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel())
    return RemainingTime() > 0 ? WaitingForLevelRequirement : NotAvailable;
  if (!SocialService::Instance().HasTeam()) return WaitingForTeamJoin;
  if (meta->State == TeamChestEventState::Restrained) return Restrained;
  const bool isOver = RemainingTime() <= 0;
  if (isOver && meta->State == TeamChestEventState::Playing) return WaitingForClaim;
  // A goal reached early counts as WaitingForClaim only while chests are left to claim. With
  // targets 10, 30, 60 and 60 balls on the second day, the state is WaitingForClaim until all
  // three are claimed, then Playing again for as long as time is left.
  return (isOver || IsGoalReached()) && !OpenChests().empty() ? WaitingForClaim : Playing;
}

int TeamChestEventService::PlayerProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->PlayerProgress : 0;
}
int TeamChestEventService::TeamProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->TeamProgress : 0;
}
int TeamChestEventService::SegmentIndex() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->Segment : 0;
}
const TeamChestEventData::Segment* TeamChestEventService::Segment() const {
  const auto* event = CurrentEventData();
  return event ? event->FindSegment(SegmentIndex()) : nullptr;
}
int64_t TeamChestEventService::ContributedTeamId() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->ContributedTeamId : 0;
}
bool TeamChestEventService::IsContributor() const {
  return PlayerProgress() != 0 && ContributedTeamId() == SocialService::Instance().TeamId();
}
// Also true for a player who is in no team now, as long as he has brought balls to one.
bool TeamChestEventService::IsRestrained() const {
  return ContributedTeamId() != 0 && ContributedTeamId() != SocialService::Instance().TeamId();
}

int TeamChestEventService::ChestCount() const {
  const auto* segment = Segment();
  return segment ? int(segment->Targets().size()) : 0;
}
// The first comparison guards the index and, as ChestCount() is 0 without a segment, the pointer
// too. `chest` must not be negative.
bool TeamChestEventService::IsReached(int chest) const {
  return chest < ChestCount() && TeamProgress() >= Segment()->Targets()[size_t(chest)];
}
// Chests and the rank prize share one numbering, so RankPrize is a valid argument here as well.
bool TeamChestEventService::IsClaimed(int claim) const {
  const Meta meta = CurrentMeta();
  return meta && meta->DoesRewardClaimed(claim);
}
bool TeamChestEventService::AreAllChestsClaimed() const {
  for (int i = 0; i < ChestCount(); ++i)
    if (!IsClaimed(i)) return false;
  // Without a segment the loop does not run, and having no chests must not pass for having claimed
  // them all.
  return ChestCount() > 0;
}
std::vector<int> TeamChestEventService::OpenChests() const {
  std::vector<int> chests;
  // Stops at the first chest not reached, which is enough because the targets rise; past the last
  // chest IsReached is false and ends the loop. With targets 10, 30, 60, a team progress of 35 and
  // chest 0 claimed, the result is {1}.
  for (int i = 0; IsReached(i); ++i)
    if (!IsClaimed(i)) chests.push_back(i);
  return chests;
}
int TeamChestEventService::ClaimableChestCount() const {
  return PlayerProgress() != 0 && State() >= Playing ? int(OpenChests().size()) : 0;
}

void TeamChestEventService::Initialize() {
  EventServiceBase::Initialize();
  // Must be set before the first team change arrives, or OnTeamDataChanged would take the present
  // team for a new one.
  _teamId = SocialService::Instance().TeamId();
  _teamChanged = SocialService::Instance().OnTeamDataChanged.Subscribe({this, [this] { OnTeamDataChanged(); }});
  ChooseEvent();
}
// An event that is over, and to which the player has brought balls, takes precedence over the active one: it may owe
// him a prize.
void TeamChestEventService::ChooseEvent() {
  const int before = CurrentEventId();
  const Row joined =
      JoinedEvent(LogTag::TeamChest, "Team Chest entry for latest expired meta entry is null! Can not claim event.");
  const bool isOver = joined && joined->FinishTime <= TimeService::Instance().CurrentTimeInSeconds();
  SetCurrentEvent(isOver ? joined : ActiveEvent());
  const int eventId = CurrentEventId();
  // What follows is done once per event: running it again for the same event would throw away the
  // members, the rank and the balls gained in the level being played.
  if (eventId == before) return;
  if (isOver)
    LogManager::LogInfo(LogTag::TeamChest, "Expired Team Chest event exist, will try to claim rewards. Event id: {0}",
                        joined->Id);
  _members = {};
  _membersTime = 0;
  _playerRank = _gainedInLevel = 0;
  _isWaitingForNewTeam = false;
  // Without a row State() stays NotAvailable, so one is stored before the server is asked.
  if (eventId != 0 && !CurrentMeta()) {
    LogManager::LogInfo(LogTag::TeamChest, "New Team Chest event received. EventId: {0}", eventId);
    TeamChestMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<TeamChestMetaEntity>(
        TeamChestMetaEntity{.Id = eventId, .State = TeamChestEventState::WaitingForFirstContribution}));
    AskForInfo();
  }
  LogState();
  OnCurrentEventChanged();
}
void TeamChestEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  ChooseEvent();
  // ChooseEvent is silent if the event id stays the same, so a change that the caller reports is
  // announced here.
  if (isCurrentEventChanged) OnCurrentEventChanged();
}
void TeamChestEventService::LogState() {
  const TeamChestState now = State(), before = std::exchange(_loggedState, now);
  if (now != before)
    LogManager::LogInfo(LogTag::TeamChest, "Team Chest service state updated: {0} -> {1}", int(before), int(now));
}
// Saves first and notifies last, so that subscribers who read the service see the new values.
// `meta` must not be null.
void TeamChestEventService::Store(const Meta& meta) {
  TeamChestMetaDao::Instance().UpdateEntity(meta);
  LogState();
  OnCurrentEventChanged();
}
void TeamChestEventService::OnMainSceneInitialize() {
  ChooseEvent();
  // Without a segment State() is NotAvailable, so IsSeen() alone would keep the service from
  // asking.
  const bool isSegmentUnknown = CurrentMeta() && !Segment();  // the answer that names it may have got lost
  if (IsSeen() || isSegmentUnknown) AskForInfo();
}
void TeamChestEventService::AddFocusInCommands(CommandList& commands) {
  if (!IsSeen()) return;
  const CommandList info = InfoCommands({}, {});
  commands.insert(commands.end(), info.begin(), info.end());
}

// Changes only the row; the caller has to store it. The log text knows no states but Playing and
// Restrained.
static void SetState(TeamChestMetaEntity& meta, TeamChestEventState state) {
  LogManager::LogInfo(LogTag::TeamChest, "Team chest assigning {} to meta state",
                      state == TeamChestEventState::Playing ? "playing" : "restrained");
  meta.State = state;
}
// Guesses the state until the server says what it makes of the change. Balls count for the team to which the first one
// was brought.
void TeamChestEventService::OnTeamDataChanged() {
  const int64_t teamId = SocialService::Instance().TeamId();
  // Team data can change while the team stays the same: from 7 to 7 this is false, from 0 to 7 or
  // from 7 to 9 it is true.
  const bool isNewTeam = std::exchange(_teamId, teamId) != teamId;
  const Meta meta = CurrentMeta();
  if (!meta) return;
  if (teamId == 0) {
    if (meta->State == TeamChestEventState::Playing) SetState(*meta, TeamChestEventState::Restrained);
  } else {
    if (isNewTeam && meta->State == TeamChestEventState::Restrained) SetState(*meta, TeamChestEventState::Playing);
    _isWaitingForNewTeam |= isNewTeam;
    _membersTime = 0;
    if (IsSeen()) AskForInfo();
  }
  Store(meta);
}

// The event may have seemed to be over: the server tells the truth. Balls that were brought meanwhile count, because
// untold ones are told first.
void TeamChestEventService::OnTimeHack() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  // Completed makes State() answer NotAvailable whatever the time, so it has to be taken back for
  // the event to reappear.
  if (meta->State == TeamChestEventState::Completed) meta->State = TeamChestEventState::WaitingForFirstContribution;
  Store(meta);
  AskForInfo();
}

// If the player has brought nothing in time, the state is still Playing after the event's end.
bool TeamChestEventService::TakesBalls() const {
  return State() == Playing && RemainingTime() > 0;
}
int TeamChestEventService::ItemCount() const {
  return TakesBalls() ? TeamItemsInLevel() : 0;
}
void TeamChestEventService::Collect() {
  // The running total goes into the cache as well, from which OnLevelResume restores it when a
  // saved level is continued.
  GameplayCacheService::Instance().TeamGoalProgress = ++_gainedInLevel;
}
void TeamChestEventService::OnLevelStart() {
  _gainedInLevel = 0;
  // Event id and state mark the saved balls; OnLevelResume asks with the same pair, so both places
  // must change together.
  if (State() == Playing) GameplayCacheService::Instance().SetTeamGoalEventInfo(CurrentEventId(), int(Playing));
}
void TeamChestEventService::OnLevelResume() {
  const auto& saved = GameplayCacheService::Instance();
  if (State() == Playing && saved.ShouldLoadTeamGoalData(CurrentEventId(), int(Playing)))
    _gainedInLevel = saved.TeamGoalProgress;
}
void TeamChestEventService::OnLevelWon(int) {
  // Asked again here because things may have changed during the level: with 4 balls gained but no
  // time left at the win, nothing is added.
  if (TakesBalls() && _gainedInLevel > 0) AddProgress(_gainedInLevel);
}
void TeamChestEventService::OnLevelEnd() {
  // Has to come before TryRegisterInfo, whose condition reads this flag.
  _hasAnyLevelEnded = true;
  TeamChestFlow::TryRegisterJoin();
  TeamChestFlow::TryRegisterInfo();
  TeamChestFlow::TryRegisterResult();
}

void TeamChestEventService::OnJoinDialogShown() {
  // ShouldShowJoinDialog wants IndicatorState::Shown, so from now on the dialog does not open by
  // itself for this event.
  SetEventIndicatorState(IndicatorState::Seen);
  OnCurrentEventChanged();
}
void TeamChestEventService::OnInfoDialogShown() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  // Marks the chests that the player now sees, so that ShouldShowCallToClaim stops calling for
  // them. If chests 0 and 1 are open, bits 0 and 1 are set; chest 2, reached later, still has a
  // clear bit and brings the call back.
  for (const int chest : OpenChests()) BitwiseUtils::ChangeBit(meta->DidSawClaimForRewardTarget, chest, true);
  meta->HasSeenInfoDialog = true;
  meta->ShouldShowDialogAutomatically = false;
  meta->LastSeenTeamProgress = meta->TeamProgress;
  SetEventIndicatorState(IndicatorState::Seen);
  Store(meta);
}
bool TeamChestEventService::HasSeenInfoDialog() const {
  const Meta meta = CurrentMeta();
  return meta && meta->HasSeenInfoDialog;
}
bool TeamChestEventService::ShouldShowJoinDialog() {
  const TeamChestState state = State();
  return (state == Playing || state == WaitingForTeamJoin) && CurrentEvent()->SeenState == IndicatorState::Shown &&
         NetworkUtils::IsThereConnection() && !ShouldShowTutorial();
}
bool TeamChestEventService::ShouldShowInfoByItself() const {
  // The state is tested before CurrentMeta() is dereferenced; the order must stay.
  return _hasAnyLevelEnded && State() >= Playing && CurrentMeta()->ShouldShowDialogAutomatically &&
         PlayerProgress() != 0 && NetworkUtils::IsThereConnection();
}
bool TeamChestEventService::IsLessonWaiting(const TeamChestMetaEntity& meta) {
  return meta.IsWaitingForTutorial && !GeneralDao::Instance().DidShowEventTutorialBefore(EventType::TeamChest);
}
bool TeamChestEventService::ShouldShowTutorial() {
  const TeamChestState state = State();
  return (state == Playing || state == WaitingForTeamJoin) && IsLessonWaiting(*CurrentMeta());
}
void TeamChestEventService::SetTutorialAsShown() {
  EventServiceBase::SetTutorialAsShown();
  const Meta meta = CurrentMeta();
  // The exchange clears the flag and tells whether it was set, so a repeated call neither saves
  // nor notifies.
  if (!meta || !std::exchange(meta->IsWaitingForTutorial, false)) return;
  Store(meta);
}

// IsContributor() comes first, as it also guarantees a row for the lines below. Once the state is
// WaitingForClaim, anything owed is enough for the call; before that, only a chest whose seen bit
// is clear.
bool TeamChestEventService::ShouldShowCallToClaim() const {
  if (!IsContributor() || ClaimableChestCount() + int(RankRewards().size()) == 0) return false;
  if (State() == WaitingForClaim) return true;
  const int seen = CurrentMeta()->DidSawClaimForRewardTarget;
  return std::ranges::any_of(OpenChests(), [seen](int chest) { return !BitwiseUtils::IsBitSet(seen, chest); });
}
bool TeamChestEventService::TakeReminder() {
  const Meta meta = CurrentMeta();
  // A stored 1 refuses further reminders while time is left, and the end raises `due` to 2 and
  // allows one more. If the first question comes after the end, the stored value goes from 0
  // straight to 2.
  const int due = RemainingTime() > 0 ? WhilePlaying : AfterEnd;
  if (!meta || meta->EventDisplayIndicatorState >= due) return false;
  meta->EventDisplayIndicatorState = due;
  // Saved without Store, which would notify the tile: the tile calls this in the middle of its own
  // refresh and would start another one.
  TeamChestMetaDao::Instance().UpdateEntity(meta);
  return true;
}
}  // namespace game
