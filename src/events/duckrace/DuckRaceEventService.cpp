/*
 * Decides which duck race counts for the player, what state it is in, and what follows from won
 * levels and seen dialogs. ChooseEvent picks the event, asks the server if nothing is stored about
 * it, updates the opponents and then tells the listeners. GetState derives the state from event,
 * meta, clock and opponents on each call, and nearly all else here depends on it. A won level
 * changes the meta, is stored and goes to the server, while a flow task holds back the tile's new
 * rank.
 */
#include "events/duckrace/DuckRaceEventService.h"

#include "analytics/events/RaceRecords.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/duckrace/DuckRaceCommands.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/InventoryService.h"
#include "system/ApplicationActionService.h"

template <>
struct engine::EnumNames<game::DuckRaceServiceState> {
  // Keep the names in the order of the enum, or the log of GetState names the wrong states.
  static constexpr std::string_view Names[] = {
      "NotAvailable",   "NotShown", "WaitingForMeta",  "WaitingForLevelRequirement",
      "WaitingForJoin", "Playing",  "WaitingForClaim", "Finished"};
};

namespace game {
using enum DuckRaceServiceState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::DuckRace, InitializeService<DuckRaceEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::DiviVori,
                                         .EventType = EventType::DuckRace,
                                         .Template = "DuckRaceEventDisplay",
                                         .LockedTemplate = "DiviVoriLockedDisplay",
                                         .Name = "mine_dash"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::DuckRace, EventType::DuckRace, DisplayType::DiviVori, "DiviVoriTutorialDialog"}};
const Listed<HomeCommands> AtHome{{HomeCommands::Place::DuckRace, [](CommandList& commands) {
  DuckRaceEventService::Instance().TryAddSetStateCommand(commands);
}}};

// The tile keeps the old rank until the won level has arrived there.
class DuckRaceProgressFlowTask final : public EventProgressFlowTask {
 public:
  DuckRaceProgressFlowTask()
      : EventProgressFlowTask(1, MainSceneFlowTaskOrder::DuckRaceProgress, DisplayType::DiviVori) {
    // Raised as soon as the task is made, so the tile holds on to the old rank even before the
    // flow gets its turn.
    DuckRaceEventService::Instance().WillProgressFlowTaskRun = true;
  }
  // Also covers a task that is dropped without having run, which would otherwise leave the tile
  // with the old rank.
  ~DuckRaceProgressFlowTask() override { Arrive(); }

 private:
  Routine RunProgressFlow(Ref<EventDisplayBase> display, float duration) override {
    // Lowered before the base flow starts, so that a refresh of the tile within it finds the new
    // rank.
    Arrive();
    return EventProgressFlowTask::RunProgressFlow(display, duration);
  }
  static void Arrive() {
    // Find may return null, for a task can outlive the service.
    if (auto* race = DuckRaceEventService::Find()) race->WillProgressFlowTaskRun = false;
  }
};

int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
}  // namespace

int DuckRaceEventService::UnlockLevel() const {
  return LevelDependencies::DuckRace;
}

DuckRaceServiceState DuckRaceEventService::GetState() {
  // The state is found anew on each call, and the stored one serves here to log a change once.
  const auto before = std::exchange(_state, FindState());
  if (_state != before)
    LogManager::LogInfo(LogTag::DuckRace, "Mine Dash service state updated: {0} -> {1}", EnumName(before),
                        EnumName(_state));
  return _state;
}
// The order of the checks decides. A win comes before the end of the event, so a prize can still
// be claimed when no time remains, while an unwon race is then Finished. In a running race an
// opponent at the goal also leads to WaitingForClaim, which is why that state alone does not mean
// the player has won.
DuckRaceServiceState DuckRaceEventService::FindState() const {
  const Row event = CurrentEvent();
  const auto meta = CurrentMeta();
  if (!event || Now() < event->StartTime) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  if (!meta) return WaitingForMeta;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel())
    return IsTimeToJoin() ? WaitingForLevelRequirement : NotAvailable;
  if (DidPlayerWin()) return WaitingForClaim;
  if (RemainingTime() < 1) return Finished;
  if (IsUnderWay(meta)) return _opponents.Winner(*meta) ? WaitingForClaim : Playing;
  // Somebody who has not joined by the last hour falls to NotAvailable, and
  // DuckRaceDialogs::ShowCurrent explains why.
  return meta->State == DuckRaceState::WaitingForJoin && IsTimeToJoin() ? WaitingForJoin : NotAvailable;
}
bool DuckRaceEventService::IsUnderWay(const DuckRaceMetaDao::Row& meta) {
  // A missing meta counts as no race, so callers may pass what CurrentMeta gives them without a
  // check.
  return meta && meta->State != DuckRaceState::WaitingForJoin && meta->State != DuckRaceState::Completed;
}
bool DuckRaceEventService::IsOpenAndAvailable() {
  const auto state = GetState();
  // Relies on the order of the enum: NotAvailable, NotShown and WaitingForMeta lie below the range
  // and Finished above it. A new state has to be put on the right side.
  return state >= WaitingForLevelRequirement && state <= WaitingForClaim;
}
bool DuckRaceEventService::ShouldShowTutorial() {
  return GetState() == WaitingForJoin && IEventService::ShouldShowTutorial();
}
// In the last hour nobody can join any more.
bool DuckRaceEventService::IsEventShownAndLaterThan(int64_t time) {
  return IsTimeToJoin() ? CatalogueEventServiceBase::IsEventShownAndLaterThan(time) : GetState() == Playing;
}

int DuckRaceEventService::MaxStep() const {
  const auto meta = CurrentMeta();
  return meta ? CurrentEventData()->LevelCount(meta->Stage) : 0;
}
const std::vector<RewardData>& DuckRaceEventService::CurrentStageRewards() const {
  // Needs a current event with a meta. The rewards go by the races won so far, not by the stage.
  return CurrentEventData()->Rewards(CurrentMeta()->WinCount);
}
bool DuckRaceEventService::DidPlayerWin() const {
  const auto meta = CurrentMeta();
  return IsUnderWay(meta) && meta->DidPlayerWon(MaxStep());
}
int DuckRaceEventService::CurrentRank() const {
  const auto meta = CurrentMeta();
  return meta ? _opponents.RankOf(*meta) : 0;
}
bool DuckRaceEventService::IsPlayerEligibleForUnlimitedLifeGift() const {
  const auto meta = CurrentMeta();
  return !meta || meta->TryCount == 0;
}

void DuckRaceEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}
// Tells the server that a race is over whose event has ended meanwhile.
void DuckRaceEventService::OnMainSceneInitialize() {
  // A won race does not get here, as it stays WaitingForClaim. This and the gift come before
  // ChooseEvent, which may replace the current event and its meta.
  if (GetState() == Finished && IsUnderWay(CurrentMeta())) SendClaim({});
  TryGrantStartGift();  // the game may have been closed before the gift was granted
  ChooseEvent();
}
// A race that is over comes before a new event until the player has seen its end.
void DuckRaceEventService::ChooseEvent() {
  // A race begun and not completed whose TryEndTime has passed holds its place: with an end at
  // 1000 and the clock at 1200 it is chosen even if a new event is active. If its event is no
  // longer stored, the lookup gives null and the active event is taken.
  const auto latest = DuckRaceMetaDao::Instance().GetLatestJoinedEntry();
  const bool isOpen = latest && latest->TryCount > 0 &&
                      (latest->State == DuckRaceState::Playing || latest->State == DuckRaceState::WaitingForClaim);
  const bool isOver = isOpen && Now() >= latest->TryEndTime;
  SetCurrentEvent(isOver ? DuckRaceEventDao::Instance().FindByPrimaryKey(latest->Id) : nullptr);
  if (!CurrentEvent()) SetCurrentEvent(ActiveEvent());
  // Until the answer arrives the state is WaitingForMeta, and the tile stays away.
  if (CurrentEvent() && !CurrentMeta()) AskForInfo();
  // Has to precede the notification, because the tile reads its rank from the opponents as it
  // refreshes.
  UpdateOpponents();
  OnCurrentEventChanged();
}
void DuckRaceEventService::UpdateOpponents() {
  const auto meta = CurrentMeta();
  // Without a race under way the opponents get null, so those of an earlier race are not passed
  // off as current.
  _opponents.Update(IsUnderWay(meta) ? meta : nullptr, MaxStep());
}
void DuckRaceEventService::AskForInfo() const {
  GameBackendService::Instance().Send(std::make_shared<GetDuckRaceInfoCommand>(CurrentEvent()->Id));
}
// Deletes what this device knows of the race, because it may be wrong, and asks the server.
void DuckRaceEventService::AskAnew() {
  if (!CurrentEvent()) return;
  // With the entry gone ChooseEvent finds no meta and sends the question to the server.
  DuckRaceMetaDao::Instance().RemoveEntry(CurrentEventId());
  ChooseEvent();
}

void DuckRaceEventService::OnLevelWon(int) {
  // Levels won before joining, or after the race was decided, do not count.
  if (GetState() != Playing) return;
  const auto meta = CurrentMeta();
  meta->Sync = SyncState::NeedSync;
  meta->TryIncreaseProgress(MaxStep());
  // Has to follow the increase, since it compares the new progress with MaxStep. With 5 steps it
  // is the fifth won level that ends the race.
  if (DidPlayerWin()) {
    // Moving the end to now makes ChooseEvent treat the race as over, so it stays current until
    // the prize is claimed, even if another event starts.
    meta->TryEndTime = Now();
    ApplicationActionService::Instance().OnEventStageCompleted(
        {EventType::DuckRace, 1, int(CurrentEvent()->StartTime)});
  }
  // Making the task raises WillProgressFlowTaskRun, which has to happen before the tile next asks
  // for the rank.
  std::make_shared<DuckRaceProgressFlowTask>()->Register();
  DuckRaceMetaDao::Instance().UpdateEntity(meta);
  LogManager::LogInfo(LogTag::DuckRace, "Duck Race | Progress: {0} / {1}", meta->Progress, meta->Stage);
  GameBackendService::Instance().Send(MakeSetStateCommand());
}
void DuckRaceEventService::OnLevelEnd() {
  // Also reached after a lost level, when an opponent has got to the goal meanwhile. Connection
  // and state are checked again when the flow gets to the dialog, as both may have changed since.
  if (GetState() == WaitingForClaim)
    DialogFlowTask::Register(MainSceneFlowTaskOrder::DuckRaceResult, &DuckRaceDialogs::ShowRace, {.IsAvailable = [] {
      return GameBackendService::IsThereServer() && DuckRaceEventService::Instance().GetState() == WaitingForClaim;
    }});
  if (CanJoin()) RegisterJoinDialog(false);
}
// The invitation opens by itself until the player has seen it.
bool DuckRaceEventService::CanJoin() {
  // Shown turns to Seen in OnJoinDialogShown, which ends the invitations. While the tutorial is
  // due it goes first.
  return GetState() == WaitingForJoin && CurrentEvent()->SeenState == IndicatorState::Shown && !ShouldShowTutorial();
}
void DuckRaceEventService::RegisterJoinDialog(bool isAfterClaim, float delay) {
  const auto isAvailable = [isAfterClaim] {
    auto& race = DuckRaceEventService::Instance();
    // After a claim the invitation was already seen for the race before, so CanJoin would refuse.
    // Here the state alone decides whether the next race is offered.
    return GameBackendService::IsThereServer() && (isAfterClaim ? race.GetState() == WaitingForJoin : race.CanJoin());
  };
  // An invitation after a claim may repeat one already completed, but not one still running.
  // Register is called through the base class because DialogFlowTask has a static one of the same
  // name that hides it.
  std::make_shared<DialogFlowTask>(
      MainSceneFlowTaskOrder::DuckRaceJoin, &DuckRaceDialogs::ShowJoin,
      DialogFlowRules{.Turn = {.DelayBeforeRunSeconds = delay, .CanRunAfterPackJourneyUnlockDialog = false},
                      .IsAvailable = isAvailable})
      ->BaseMainSceneFlowTask::Register({.CheckAlreadyCompleted = !isAfterClaim, .CheckRunning = isAfterClaim});
}

void DuckRaceEventService::OnJoinDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  const auto meta = CurrentMeta();
  // Kept for each stage, so the tile's red mark can return with the next one. The listeners are
  // told last, when the tile can read the change.
  meta->DidSawJoinDialogForStage = true;
  DuckRaceMetaDao::Instance().UpdateEntity(meta);
  OnCurrentEventChanged();
}
void DuckRaceEventService::OnMainDialogShown() const {
  GameAnalytics::SendDiviVoriDialogOpenData(Info());
}

RaceInfo DuckRaceEventService::Info() const {
  const auto meta = CurrentMeta();
  // An id of -1 stands for no race.
  if (!meta) return {.EventId = -1};
  RaceInfo race{.EventId = meta->Id,
                .Variant = CurrentEventData()->Variant(),
                .Stage = meta->Stage,
                .TryCount = meta->TryCount,
                .Score = meta->Progress,
                .Rank = CurrentRank()};
  // Once the player has won, no opponent is named as winner, and WinnerId keeps its default.
  const RaceOpponent* const winner = DidPlayerWin() ? nullptr : _opponents.Winner(*meta);
  if (winner) race.WinnerId = winner->Id;
  // Without opponents the list stays unset instead of empty.
  if (_opponents.All().empty()) return race;
  race.Opponents.emplace();
  for (const RaceOpponent& opponent : _opponents.All())
    race.Opponents->push_back({opponent.Id, _opponents.ProgressOf(opponent, *meta)});
  return race;
}
}  // namespace game
