#include "events/teambattle/TeamBattleEventService.h"

#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/teambattle/TeamBattleCommands.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "events/teams/TeamItems.h"
#include "foundation/helpers/EnumName.h"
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
using enum TeamBattleState;

namespace {
TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}
const Listed<LiveEvent> Event{{LiveEvent::Place::TeamBattle, InitializeService<TeamBattleEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::TeamBattle,
                                         .EventType = EventType::TeamBattle,
                                         .Template = "TeamBattleEventDisplay",
                                         .LockedTemplate = "TeamBattleLockedDisplay",
                                         .Name = "team_battle"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::TeamBattle, EventType::TeamBattle, DisplayType::TeamBattle}};
const Listed<EventItem> Pie{{EventItem::Place::TeamBattle, ItemTypeService::TeamBattlePieItemIndex,
                             "Items/TeamBattleMatchItem", [] { return Battle().ItemCount(); },
                             [] { return Battle().GainedInLevel(); }, [] { Battle().Collect(); }}};

constexpr int MostUntold = 30;         // pieces that the player may have above what the server knows
constexpr int64_t LeastToJoin = 3600;  // seconds that must be left when a team joins
}  // namespace

int TeamBattleEventService::UnlockLevel() const {
  return LevelDependencies::TeamBattle;
}
bool TeamBattleEventService::IsJoinTime() const {
  return RemainingTime() >= LeastToJoin;
}
TeamBattleState TeamBattleEventService::State() const {
  const Row event = CurrentEvent();
  if (!event) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  const Meta meta = CurrentMeta();
  const bool isOver = RemainingTime() <= 0;
  if (!meta) return isOver ? NotAvailable : WaitingForUserEventJoin;
  const auto& social = SocialService::Instance();
  const bool isIn = social.HasTeam() && meta->IsTeamJoinedToEvent;
  const bool isRestrained = meta->ContributedTeamId != 0 && meta->ContributedTeamId != social.TeamId();
  if (isOver) {
    if (!isIn) return StepRewards().empty() ? Completed : WaitingForRewardRestoration;
    return meta->AreRankRewardsClaimed ? Completed : isRestrained ? ShowRestrainedResult : ShowResult;
  }
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (!social.HasTeam()) return WaitingForTeamJoin;
  if (!isIn) return IsJoinTime() ? WaitingForTeamEventJoin : Completed;
  if (meta->IsWaitingForDialogTutorial) return WaitingForTutorial;
  return isRestrained ? Restrained : Playing;
}
void TeamBattleEventService::Refresh() {
  const TeamBattleState state = State();
  if (state != _state)
    LogManager::LogInfo(LogTag::TeamBattle, "Team Battle service state updated: {0} -> {1}", EnumName(_state),
                        EnumName(state));
  _state = state;
  OnCurrentEventChanged();
}
bool TeamBattleEventService::IsSeen() const {
  const TeamBattleState state = State();
  return state >= WaitingForLevelRequirement && state <= ShowRestrainedResult;
}
bool TeamBattleEventService::IsResultDue() const {
  const TeamBattleState state = State();
  return state == ShowResult || state == ShowRestrainedResult;
}
bool TeamBattleEventService::IsRestrained() const {
  const TeamBattleState state = State();
  return state == Restrained || state == ShowRestrainedResult;
}
bool TeamBattleEventService::IsOpenAndAvailable() {
  return IsSeen();
}
bool TeamBattleEventService::IsReadyToOpenFirstTime() {
  ChooseEvent();
  return State() == NotShown;
}
bool TeamBattleEventService::ShouldShowLockedDisplay() {
  return !IsLevelRequirementHasPassed() && (IsJoinTime() || !SocialService::Instance().HasTeam());
}
bool TeamBattleEventService::ShouldShowTutorial() {
  const TeamBattleState state = State();
  return (state == WaitingForTeamEventJoin || state == WaitingForTutorial) && !CurrentMeta()->IsFingerTutorialShown &&
         IsLessonDue() && NetworkUtils::IsThereConnection();
}
void TeamBattleEventService::SetTutorialAsShown() {
  const Meta meta = CurrentMeta();
  if (!meta || std::exchange(meta->IsFingerTutorialShown, true)) return;
  Store(meta);
}

// After the end, pieces of which the server has not heard in time do not count.
int TeamBattleEventService::UserProgress() const {
  const Meta meta = CurrentMeta();
  if (!meta) return 0;
  return RemainingTime() > 0 ? meta->UserProgress : std::min(meta->UserProgress, meta->LastSyncedProgress);
}
int TeamBattleEventService::TeamProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->TeamProgress : 0;
}
int TeamBattleEventService::SegmentIndex() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->Segment : -1;
}
int TeamBattleEventService::ClaimedSteps() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->LastClaimedMarathonStep : 0;
}
int TeamBattleEventService::SeenProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->LastSeenProgress : 0;
}
int TeamBattleEventService::LastSeenClaimableCount() const {
  const Meta meta = CurrentMeta();
  return meta ? std::max(meta->LastSeenClaimableMarathonRewardCount, 0) : 0;
}
int TeamBattleEventService::LastSeenTeamRank() const {
  const Meta meta = CurrentMeta();
  return meta ? std::max(meta->LastSeenTeamRank, 0) : 0;
}
bool TeamBattleEventService::HasSeenInfoDialog() const {
  const Meta meta = CurrentMeta();
  return meta && meta->HasSeenInfoDialog;
}
bool TeamBattleEventService::IsLessonDue() const {
  const Meta meta = CurrentMeta();
  return meta && meta->IsWaitingForDialogTutorial;
}
const PersonalRoad* TeamBattleEventService::Road() const {
  const auto* event = CurrentEventData();
  return event ? event->Road(SegmentIndex()) : nullptr;
}

void TeamBattleEventService::Initialize() {
  EventServiceBase::Initialize();
  auto& social = SocialService::Instance();
  _teamJoined = social.OnTeamJoin.Subscribe({this, [this](int) { AskForInfo({}, {}); }});
  _teamLeft = social.OnTeamLeave.Subscribe({this, [this] { OnTeamLeave(); }});
  ChooseEvent();
}
bool TeamBattleEventService::IsOverForPlayer() {
  const TeamBattleState state = State();
  // In the last hour, a mate may have brought the team in since the server was asked.
  return state == NotAvailable || (state == Completed && (RemainingTime() <= 0 || NewEvent()));
}
void TeamBattleEventService::ChooseEvent() {
  const int before = CurrentEventId();
  TryChooseEvent(LogTag::TeamBattle, "Team battle event entry for latest joined meta entry is null!");
  if (CurrentEventId() == before) return;
  _standings.reset();
  _gainedInLevel = 0;
  if (!CurrentMeta()) AskForRecord();
  Refresh();
}
void TeamBattleEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  ChooseEvent();
  if (isCurrentEventChanged) Refresh();
}
void TeamBattleEventService::OnCurrentEventShown() {
  JoinUser();
}
void TeamBattleEventService::OnMainSceneInitialize() {
  ChooseEvent();
  JoinUser();
  if (State() >= WaitingForLevelRequirement) AskForInfo({}, {});
  TeamBattleFlow::TryRegisterRestoration();
}
void TeamBattleEventService::AddFocusInCommands(CommandList& commands) {
  if (IsSeen()) commands.push_back(InfoCommand({}, {}));
}
void TeamBattleEventService::Store(const Meta& meta) {
  TeamBattleMetaDao::Instance().UpdateEntity(meta);
  Refresh();
}

int TeamBattleEventService::ItemCount() const {
  return State() == Playing ? TeamItemsInLevel() : 0;
}
void TeamBattleEventService::Collect() {
  GameplayCacheService::Instance().TeamBattleProgress = ++_gainedInLevel;
}
void TeamBattleEventService::OnLevelStart() {
  _gainedInLevel = 0;
  if (const Row event = CurrentEvent()) GameplayCacheService::Instance().SetTeamBattleEventInfo(event->Id);
}
void TeamBattleEventService::OnLevelResume() {
  const auto& saved = GameplayCacheService::Instance();
  const Row event = CurrentEvent();
  if (event && saved.ShouldLoadTeamBattleData(event->Id)) _gainedInLevel = saved.TeamBattleProgress;
}
void TeamBattleEventService::OnLevelWon(int) {
  if (State() != Playing) _gainedInLevel = 0;
  if (_gainedInLevel == 0) return;
  const Meta meta = CurrentMeta();
  const int most = std::max(meta->LastSyncedProgress + MostUntold, meta->UserProgress);
  meta->UserProgress = std::min(meta->UserProgress + _gainedInLevel, most);
  Store(meta);
  SendProgress();
  TeamBattleFlow::RegisterProgress(_gainedInLevel);
}
void TeamBattleEventService::OnLevelEnd() {
  if (NetworkUtils::IsThereConnection()) TeamBattleFlow::RegisterDialogs();
}
void TeamBattleEventService::SendProgress() {
  const Meta meta = CurrentMeta();
  GameBackendService::Instance().Send(
      std::make_shared<SetTeamBattleProgressCommand>(meta->Id, meta->UserProgress, meta->IsWaitingForDialogTutorial));
}

void TeamBattleEventService::OnJoinDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  Refresh();
}
void TeamBattleEventService::OnInfoDialogShown() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->HasSeenInfoDialog = true;
  SetEventIndicatorState(IndicatorState::Seen);
  OnProgressSeen();
}
void TeamBattleEventService::OnProgressSeen() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->LastSeenProgress = UserProgress();
  Store(meta);
}
void TeamBattleEventService::OnLessonShown() {
  const Meta meta = CurrentMeta();
  if (!meta || !std::exchange(meta->IsWaitingForDialogTutorial, false)) return;
  Store(meta);
  SendProgress();
}
void TeamBattleEventService::OnTileSeen() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  const int rank = TeamRank() > 0 ? TeamRank() : meta->LastSeenTeamRank;
  const int claimable = NetworkUtils::IsThereConnection() ? ClaimableStepCount() : LastSeenClaimableCount();
  if (rank == meta->LastSeenTeamRank && claimable == meta->LastSeenClaimableMarathonRewardCount) return;
  meta->LastSeenTeamRank = rank;
  meta->LastSeenClaimableMarathonRewardCount = claimable;
  TeamBattleMetaDao::Instance().UpdateEntity(meta);
}
}  // namespace game
