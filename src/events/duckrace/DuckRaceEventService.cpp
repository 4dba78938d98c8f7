#include "events/duckrace/DuckRaceEventService.h"

#include <duckRaceInfoMeta.pb.h>

#include <algorithm>
#include <numeric>

#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/events/RaceRecords.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/OpponentDaos.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/duckrace/DuckRaceCommands.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceLastSeen.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/InventoryService.h"
#include "player/ServerClaim.h"
#include "system/ApplicationActionService.h"

template <>
struct engine::EnumNames<game::DuckRaceServiceState> {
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
    DuckRaceEventService::Instance().WillProgressFlowTaskRun = true;
  }
  ~DuckRaceProgressFlowTask() override { Arrive(); }

 private:
  Routine RunProgressFlow(Ref<EventDisplayBase> display, float duration) override {
    Arrive();
    return EventProgressFlowTask::RunProgressFlow(display, duration);
  }
  static void Arrive() {
    if (auto* race = DuckRaceEventService::Find()) race->WillProgressFlowTaskRun = false;
  }
};

int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
// The claims that the server has to confirm: the rewards of that won race, and the gift for the first one.
ServerClaim PrizeOf(int eventId, int win) {
  return {"mine_dash", eventId, win};
}
ServerClaim GiftOf(int eventId) {
  return {"mine_dash_gift", eventId, 0};
}
bool IsUnderWay(const DuckRaceMetaDao::Row& meta) {
  return meta && meta->State != DuckRaceState::WaitingForJoin && meta->State != DuckRaceState::Completed;
}

// When the race ends at the latest: with the event, or when the first opponent has won.
int64_t EndOf(const pb::DuckRaceInfoMeta& info, int64_t eventEnd) {
  const int64_t end = info.endtime() > 0 ? std::min<int64_t>(info.endtime(), eventEnd) : eventEnd;
  int64_t first = INT64_MAX;
  for (const pb::DuckRaceOpponentMeta& opponent : info.opponents().opponents())
    first = std::min(
        first, std::accumulate(opponent.interval().begin(), opponent.interval().end(), int64_t(info.starttime()) + 1));
  if (first > end && first < INT64_MAX)
    LogManager::LogWarning(
        LogTag::DuckRace,
        "First opponent finish time is greater than event end time! No opponents can finish this stage.");
  return std::min(first, end);
}
}  // namespace

int DuckRaceEventService::UnlockLevel() const {
  return LevelDependencies::DuckRace;
}

DuckRaceServiceState DuckRaceEventService::GetState() {
  const auto before = std::exchange(_state, FindState());
  if (_state != before)
    LogManager::LogInfo(LogTag::DuckRace, "Mine Dash service state updated: {0} -> {1}", EnumName(before),
                        EnumName(_state));
  return _state;
}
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
  return meta->State == DuckRaceState::WaitingForJoin && IsTimeToJoin() ? WaitingForJoin : NotAvailable;
}
bool DuckRaceEventService::IsOpenAndAvailable() {
  const auto state = GetState();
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

// Which event.

void DuckRaceEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}
// A race whose event has ended meanwhile is over for the server, too, when it has heard of it.
void DuckRaceEventService::OnMainSceneInitialize() {
  if (GetState() == Finished && IsUnderWay(CurrentMeta())) SendClaim({});
  TryGrantStartGift();  // the game may have ended before it came to that
  ChooseEvent();
}
// A race that is over goes before the next event, until its end was seen.
void DuckRaceEventService::ChooseEvent() {
  const auto latest = DuckRaceMetaDao::Instance().GetLatestJoinedEntry();
  const bool isOpen = latest && latest->TryCount > 0 &&
                      (latest->State == DuckRaceState::Playing || latest->State == DuckRaceState::WaitingForClaim);
  const bool isOver = isOpen && Now() >= latest->TryEndTime;
  SetCurrentEvent(isOver ? DuckRaceEventDao::Instance().FindByPrimaryKey(latest->Id) : nullptr);
  if (!CurrentEvent()) SetCurrentEvent(ActiveEvent());
  if (CurrentEvent() && !CurrentMeta()) AskForInfo();
  UpdateOpponents();
  OnCurrentEventChanged();
}
void DuckRaceEventService::UpdateOpponents() {
  const auto meta = CurrentMeta();
  _opponents.Update(IsUnderWay(meta) ? meta : nullptr, MaxStep());
}
void DuckRaceEventService::AskForInfo() const {
  GameBackendService::Instance().Send(std::make_shared<GetDuckRaceInfoCommand>(CurrentEvent()->Id));
}
// What the device knows is wrong, and only the server can tell what is true.
void DuckRaceEventService::AskAnew() {
  if (!CurrentEvent()) return;
  DuckRaceMetaDao::Instance().RemoveEntry(CurrentEventId());
  ChooseEvent();
}

// What the server says.

void DuckRaceEventService::OnFullSync() {
  if (GetState() == Playing) AskForInfo();
}
void DuckRaceEventService::OnInfoMetaReceived(const pb::DuckRaceInfoMeta& info) {
  if (!CurrentEvent() || info.eventid() != CurrentEventId())
    return LogManager::LogWarning(LogTag::DuckRace, "Received info of another event: {}", info.eventid());
  DuckRaceLastSeen::ResetProgress();
  constexpr int mostRaces = 1'000'000;
  const int tryCount = std::clamp(info.trycount(), 0, mostRaces), winCount = std::clamp(info.wincount(), 0, mostRaces);
  const auto known = CurrentMeta();
  const bool isSameTry = known && known->TryCount == tryCount && known->WinCount == winCount;
  const auto meta = std::make_shared<DuckRaceMetaEntity>(isSameTry ? *known : DuckRaceMetaEntity());
  meta->Id = CurrentEventId();
  meta->Stage = std::clamp(info.stage(), 0, 2);
  meta->State = DuckRaceState(info.state());
  const int maxStep = CurrentEventData()->LevelCount(meta->Stage);
  const int progress = std::clamp(info.progress(), 0, maxStep);
  // Levels that the server has not heard of yet still count.
  const bool isUnheard = isSameTry && IsUnderWay(meta) && known->Sync == SyncState::NeedSync;
  meta->Progress = isUnheard ? std::max(progress, known->Progress) : progress;
  const int64_t end = IsUnderWay(meta) ? EndOf(info, CurrentEvent()->FinishTime) : 0;
  if (!isSameTry) {
    meta->TryCount = tryCount;
    meta->WinCount = winCount;
    meta->StartLevel = std::clamp(info.startlevel(), 0, mostRaces);
    meta->TryStartTime = info.starttime();
    meta->MaxStep = info.maxstep();
    meta->LastPassTime = progress < 1 ? 1 : UserPropertiesDao::Instance().LastLevelWonTime();
  }
  if (meta->TryEndTime == 0 || meta->TryEndTime > end) meta->TryEndTime = end;
  Store(meta, [&] {
    auto& opponents = DuckRaceOpponentDao::Instance();
    if (info.opponents().opponents_size() > 0)
      opponents.InsertOrUpdateOpponents(meta->Id, info.opponents());
    else if (!isSameTry)
      opponents.ClearOpponents(meta->Id);
  });
  if (isUnheard) GameBackendService::Instance().Send(MakeSetStateCommand());
}

// Keeps what has changed, together with the rewards that it proves: the answer to their claim may have been lost.
void DuckRaceEventService::Store(const std::shared_ptr<DuckRaceMetaEntity>& meta,
                                 const std::function<void()>& alongWith) {
  const auto store = [&] {
    DuckRaceMetaDao::Instance().UpdateEntity(meta);
    if (alongWith) alongWith();
  };
  const int stage = meta->WinCount - 1;
  const std::vector<RewardData> rewards = CurrentEventData()->Rewards(stage);
  if (auto packs = PrizeOf(meta->Id, meta->WinCount)
                       .TryGrant(rewards, store, {.Reason = ClaimReason{"DiviVoriRewardClaim", std::min(stage, 2)}}))
    _prize = {rewards, std::move(*packs)};
  else
    store();

  TryGrantStartGift();
  UpdateOpponents();
  OnCurrentEventChanged();
}
void DuckRaceEventService::TryGrantStartGift() {
  const std::vector<RewardData> gift{{InventoryType::UnlimitedLife, 900}};
  const auto meta = CurrentMeta();
  if (!IsUnderWay(meta)) return;
  if (auto packs = GiftOf(meta->Id).TryGrant(gift, [] {}, {})) _startGift = {gift, std::move(*packs)};
}

void DuckRaceEventService::TryJoinEvent(const Callback<bool>& onResult) {
  if (GetState() != WaitingForJoin) return onResult(false);
  const Callback<> onFail{this, [onResult] {
                            LogManager::LogError(LogTag::DuckRace, "Couldn't join to Duck Race!");
                            onResult(false);
                          }};
  const Callback<const pb::DuckRaceInfoMeta&> onSuccess{this, [this, onResult, onFail](const auto& info) {
                                                          if (info.opponents().opponents_size() == 0) return onFail();
                                                          OnInfoMetaReceived(info);
                                                          if (!IsUnderWay(CurrentMeta())) return onFail();
                                                          onResult(true);
                                                          GameAnalytics::SendDiviVoriEnterData(Info());
                                                        }};
  const auto meta = CurrentMeta();
  if (meta->TryCount == 0) GiftOf(meta->Id).Note();
  GameBackendService::Instance().Send(
      std::make_shared<JoinDuckRaceCommand>(meta->Id, meta->TryCount, InventoryService::Instance().CurrentLevel(),
                                            CurrentEventData()->MaxPossibleStep(), onSuccess, onFail));
}

std::shared_ptr<Command> DuckRaceEventService::MakeSetStateCommand() {
  const auto meta = CurrentMeta();
  const Callback<DuckRaceAnswer> onResult{this, [sent = *meta](DuckRaceAnswer answer) {
                                            const auto now = DuckRaceMetaDao::Instance().GetMetaEntity(sent.Id);
                                            if (answer != DuckRaceAnswer::Agreed || !now || *now != sent)
                                              return;  // or there is more to tell
                                            now->Sync = SyncState::Synced;
                                            DuckRaceMetaDao::Instance().UpdateEntity(now);
                                          }};
  return std::make_shared<SetDuckRaceStateCommand>(*meta, meta->State, 0, onResult);
}
void DuckRaceEventService::TryAddSetStateCommand(CommandList& commands) {
  const auto state = GetState();
  if ((state == Playing || state == WaitingForClaim) && CurrentMeta()->Sync == SyncState::NeedSync)
    commands.push_back(MakeSetStateCommand());
}

void DuckRaceEventService::SendClaim(const Callback<bool>& onResult) {
  const auto meta = CurrentMeta();
  if (!IsUnderWay(meta)) return onResult(false);
  const bool isWon = DidPlayerWin();
  if (isWon) PrizeOf(meta->Id, meta->WinCount + 1).Note();
  const RaceOpponent* const winner = isWon ? nullptr : _opponents.Winner(*meta);
  const Callback<DuckRaceAnswer> onAnswer{this, [this, claimed = *meta, isWon, onResult](DuckRaceAnswer answer) {
                                            // Nobody needs the server's consent to have lost.
                                            const bool isAgreed = answer == DuckRaceAnswer::Agreed ||
                                                                  (answer == DuckRaceAnswer::Refused && !isWon);
                                            if (isAgreed)
                                              OnClaimed(claimed, isWon);
                                            else if (answer == DuckRaceAnswer::Refused)
                                              OnClaimRefused();
                                            onResult(isAgreed);
                                          }};
  GameBackendService::Instance().Send(std::make_shared<SetDuckRaceStateCommand>(
      *meta, isWon ? DuckRaceState::ClaimingWin : DuckRaceState::ClaimingLose, winner ? winner->Id : -1, onAnswer));
}
// The server may have marked the claim before, and then says so when it is asked.
void DuckRaceEventService::OnClaimRefused() {
  if (RemainingTime() > 0) return AskAnew();
  // Until the server has said what it knows of an event that is over, the claim stands.
  const auto giveUp = [this] {
    const auto meta = CurrentMeta();
    if (!meta || RemainingTime() > 0) return;
    meta->State = DuckRaceState::Completed;
    DuckRaceMetaDao::Instance().UpdateEntity(meta);
    ChooseEvent();  // the next one has waited for this
  };
  GameBackendService::Instance().Send(
      std::make_shared<GetDuckRaceInfoCommand>(CurrentEventId(), Callback<>{this, giveUp}));
}
void DuckRaceEventService::OnClaimed(const DuckRaceMetaEntity& claimed, bool isWon) {
  const auto known = CurrentMeta();
  if (!known) return LogManager::LogWarning(LogTag::DuckRace, "Claim command is successful but current meta is null!");
  // Something else has ended this race already.
  if (known->Id != claimed.Id || known->TryCount != claimed.TryCount || known->WinCount != claimed.WinCount ||
      !IsUnderWay(known))
    return;
  const RaceInfo race = Info();
  const bool isSeen = GetState() == WaitingForClaim;
  const auto meta = std::make_shared<DuckRaceMetaEntity>(*known);
  meta->State = IsTimeToJoin() ? DuckRaceState::WaitingForJoin : DuckRaceState::Completed;
  if (isWon) {
    ++meta->WinCount;
    meta->Stage = std::clamp(meta->Stage + 1, 0, 2);
  }
  meta->TryStartTime = meta->TryEndTime = meta->Progress = 0;
  meta->Sync = SyncState::Synced;
  Store(meta);
  DuckRaceLastSeen::Reset();
  if (isSeen) GameAnalytics::SendDiviVoriClaimData(race, isWon ? _prize.Rewards : std::vector<RewardData>());
  if (isWon && race.Stage >= 2) AppsFlyerService::Instance().SendEvent({.Name = "mine_dash_complete"});
  ChooseEvent();
  if (GetState() == WaitingForJoin) RegisterJoinDialog(true, isWon ? 1 : 0);
}

// Levels.

void DuckRaceEventService::OnLevelWon(int) {
  if (GetState() != Playing) return;
  const auto meta = CurrentMeta();
  meta->Sync = SyncState::NeedSync;
  meta->TryIncreaseProgress(MaxStep());
  if (DidPlayerWin()) {
    meta->TryEndTime = Now();
    ApplicationActionService::Instance().OnEventStageCompleted(
        {EventType::DuckRace, 1, int(CurrentEvent()->StartTime)});
  }
  std::make_shared<DuckRaceProgressFlowTask>()->Register();
  DuckRaceMetaDao::Instance().UpdateEntity(meta);
  LogManager::LogInfo(LogTag::DuckRace, "Duck Race | Progress: {0} / {1}", meta->Progress, meta->Stage);
  GameBackendService::Instance().Send(MakeSetStateCommand());
}
void DuckRaceEventService::OnLevelEnd() {
  if (GetState() == WaitingForClaim)
    DialogFlowTask::Register(MainSceneFlowTaskOrder::DuckRaceResult, &DuckRaceDialogs::ShowRace, {.IsAvailable = [] {
                               return GameBackendService::IsThereServer() &&
                                      DuckRaceEventService::Instance().GetState() == WaitingForClaim;
                             }});
  if (CanJoin()) RegisterJoinDialog(false);
}
// The invitation comes by itself until the player has seen it.
bool DuckRaceEventService::CanJoin() {
  return GetState() == WaitingForJoin && CurrentEvent()->SeenState == IndicatorState::Shown && !ShouldShowTutorial();
}
void DuckRaceEventService::RegisterJoinDialog(bool isAfterClaim, float delay) {
  const auto isAvailable = [isAfterClaim] {
    auto& race = DuckRaceEventService::Instance();
    return GameBackendService::IsThereServer() && (isAfterClaim ? race.GetState() == WaitingForJoin : race.CanJoin());
  };
  std::make_shared<DialogFlowTask>(
      MainSceneFlowTaskOrder::DuckRaceJoin, &DuckRaceDialogs::ShowJoin,
      DialogFlowRules{.Turn = {.DelayBeforeRunSeconds = delay, .CanRunAfterPackJourneyUnlockDialog = false},
                      .IsAvailable = isAvailable})
      ->BaseMainSceneFlowTask::Register({.CheckAlreadyCompleted = !isAfterClaim, .CheckRunning = isAfterClaim});
}

// Dialogs.

void DuckRaceEventService::OnJoinDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  const auto meta = CurrentMeta();
  meta->DidSawJoinDialogForStage = true;
  DuckRaceMetaDao::Instance().UpdateEntity(meta);
  OnCurrentEventChanged();
}
void DuckRaceEventService::OnMainDialogShown() const {
  GameAnalytics::SendDiviVoriDialogOpenData(Info());
}

RaceInfo DuckRaceEventService::Info() const {
  const auto meta = CurrentMeta();
  if (!meta) return {.EventId = -1};
  RaceInfo race{.EventId = meta->Id,
                .Variant = CurrentEventData()->Variant(),
                .Stage = meta->Stage,
                .TryCount = meta->TryCount,
                .Score = meta->Progress,
                .Rank = CurrentRank()};
  const RaceOpponent* const winner = DidPlayerWin() ? nullptr : _opponents.Winner(*meta);
  if (winner) race.WinnerId = winner->Id;
  if (_opponents.All().empty()) return race;
  race.Opponents.emplace();
  for (const RaceOpponent& opponent : _opponents.All())
    race.Opponents->push_back({opponent.Id, _opponents.ProgressOf(opponent, *meta)});
  return race;
}
}  // namespace game
