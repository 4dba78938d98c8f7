/*
 * Keeps how far the player is in the key challenge, in step with the server. A won level goes from
 * the key count through Progress, which moves the stored row and collects rewards, to a registered
 * claim, a message to the server and a task for the home screen. _lastLevel remembers where the
 * player stood before that level, so that the tile can replay it; ResetProgressCache brings it up
 * to date. Answers of the server replace the stored progress unless the device is ahead, and three
 * stored flags remember what is still open between the two.
 */
#include "events/marathon/MarathonEventService.h"

#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/commands/MarathonCommands.h"
#include "database/UserProperty.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/marathon/MarathonAnalytics.h"
#include "events/marathon/MarathonProgressFlowTask.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/items/EventItem.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataService.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/ClaimService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/LevelWonClaimSortService.h"
#include "system/ApplicationActionService.h"

namespace game {
namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::Marathon, InitializeService<MarathonEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::KeyChallenge,
                                         .EventType = EventType::Marathon,
                                         .Template = "MarathonEventDisplay",
                                         .LockedTemplate = "KeyChallangeLockedDisplay",
                                         .Name = "key_challenge"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::Marathon, EventType::Marathon, DisplayType::KeyChallenge, "KeyChallengeTutorialDialog"}};

// True while the server has not heard of the last steps. Another phone would win their prizes again.
constexpr UserProperty<bool> IsUntold{"key_challenge_untold"};
// True after another phone was faster, and the prizes of the last steps are gone: the server has yet to say how far the
// player is.
constexpr UserProperty<bool> IsOvertaken{"key_challenge_overtaken"};
// True until the server has said whether the player has played this event on another phone.
constexpr UserProperty<bool> IsUnanswered{"key_challenge_unanswered"};
const Listed<InventoryCommands> Untold{{InventoryCommands::Place::KeyChallenge, [](CommandList& commands) {
  if (auto* event = MarathonEventService::Find()) event->AddInventoryCommands(commands);
}}};

constexpr int Playing = 1;  // the event's state in the save of a level

// The keys of one colour. Levels hold only those in the colour of the current event.
template <int ItemType>
EventItem Key() {
  // One item is listed for each colour. Those that do not match the current goal answer 0, so a
  // level gets keys of a single colour.
  const auto count = [] {
    auto& event = MarathonEventService::Instance();
    return event.GetCurrentGoalType() == ItemType ? event.GetRandomItemCount() : 0;
  };
  const auto gained = [] { return MarathonEventService::Instance().CurrentGainedProgress(); };
  const auto collect = [] { MarathonEventService::Instance().IncreaseCollectCount(); };
  return {EventItem::Place::Marathon, ItemType, "Items/EventMatchItem", count, gained, collect};
}
const Listed<EventItem> Keys[] = {
    Listed(Key<ItemTypeService::MarathonKey1ItemIndex>()), Listed(Key<ItemTypeService::MarathonKey2ItemIndex>()),
    Listed(Key<ItemTypeService::MarathonKey3ItemIndex>()), Listed(Key<ItemTypeService::MarathonKey4ItemIndex>())};
}  // namespace

int MarathonEventService::UnlockLevel() const {
  return LevelDependencies::KeyChallenge;
}
bool MarathonEventService::IsEligible() {
  // When the last step is done the event still counts until _lastLevel is reset, so that the tile
  // can show its end.
  return CurrentMeta() && !IsOvertaken() && RemainingTime() >= 0 &&
         (CurrentStep() < GetStepCount() || _lastLevel.IsEventCompleted);
}
MarathonEventType MarathonEventService::GetCurrentEventType() const {
  const auto* event = CurrentEventData();
  return event ? event->Type() : MarathonEventType::None;
}

int MarathonEventService::CurrentStep() const {
  const auto meta = CurrentMeta();
  return meta ? meta->Step : 0;
}
int MarathonEventService::CurrentProgress() const {
  const auto meta = CurrentMeta();
  return meta ? meta->Progress : 0;
}
int MarathonEventService::GetStepCount() const {
  const auto* event = CurrentEventData();
  return event ? event->StepCount() : 0;
}
int MarathonEventService::GetStepTarget(int step) const {
  // 0 past the last step, which the tile can show without a target.
  return step < GetStepCount() ? CurrentEventData()->Target(step) : 0;
}
int64_t MarathonEventService::ScoreMultiplierRemainingTime() const {
  const auto meta = CurrentMeta();
  // Negative once the time is over, and far below 0 if there is no event.
  return (meta ? meta->MultiplierTime : 0) - TimeService::Instance().CurrentTimeInSeconds();
}

bool MarathonEventService::TakeScoreMultiplierEnd() {
  // Answers true at most once for a level that began with double keys. The exchange clears the
  // mark even if time is still left.
  return std::exchange(_hadScoreMultiplier, false) && ScoreMultiplierRemainingTime() < 1;
}

void MarathonEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}

// A new event begins at its first step, unless the server knows of more.
void MarathonEventService::ChooseEvent() {
  const int before = CurrentEventId();
  SetCurrentEvent(ActiveEvent());
  const int eventId = CurrentEventId();
  if (eventId != 0 && !CurrentMeta()) {
    LogManager::LogInfo(LogTag::Marathon, "New marathon event received. EventId: {0}", eventId);
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    // The row must exist before the server is asked, because the answer is written into it.
    MarathonMetaDao::Instance().InsertOrUpdateEntity(
        std::make_shared<MarathonMetaEntity>(MarathonMetaEntity{.Id = eventId, .StartTime = now}));
    // The flags are not stored per event, so those of the previous event must not pass to this
    // one.
    IsUntold.Set(false);
    IsOvertaken.Set(false);
    IsUnanswered.Set(true);
    // Set before the question, since a failure can come back at once and clears it again.
    _isWaitingForInfo = true;
    AskForInfo();
  } else if (eventId != 0 && (IsOvertaken() || IsUnanswered())) {
    // An earlier question was never answered, for example because the device was offline, so it is
    // asked again.
    AskForInfo();
  }
  // The same event was chosen again: keys of the running level and a result not yet shown must
  // stay.
  if (eventId == before) return;
  _keysInLevel = 0;
  ResetProgressCache();
  OnCurrentEventChanged();
}

// Offline this fails at once, and what the device knows counts.
void MarathonEventService::AskForInfo() {
  GameBackendService::Instance().Send(std::make_shared<GetMarathonInfoCommand>(
      CurrentEventId(),
      GetMarathonInfoCommand::Success(this, [this](const pb::MarathonInfoMeta& info) { OnInfoMetaReceived(info); }),
      Callback<>(this, [this] { StopWaitingForInfo(); })));
}
// A level that has begun keeps its multiplier, unless it was waiting for one.
void MarathonEventService::StopWaitingForInfo() {
  _isWaitingForInfo = false;
  if (_lastLevel.Gained > 0) return;  // the home screen has yet to show it
  // 0 means that the level began while the answer was awaited, and the fresh value stays. A level
  // that began with 2 keeps it even if the double time has ended since.
  const int multiplier = _lastLevel.Multiplier;
  ResetProgressCache();
  if (multiplier > 0) _lastLevel.Multiplier = multiplier;
}
void MarathonEventService::OnInfoMetaReceived(const pb::MarathonInfoMeta& info) {
  IsUnanswered.Set(false);
  const auto meta = CurrentMeta();
  if (!meta || info.eventid() != meta->Id) {  // the server has forgotten the event
    IsOvertaken.Set(false);
    StopWaitingForInfo();
    return OnCurrentEventChanged();
  }
  // Pairs compare the step first, so the server's step 2 with 9 keys is behind our step 3 with 0.
  // For an overtaken device the server's word counts even if it is lower.
  if (!IsOvertaken() && std::pair(info.step(), info.progress()) < std::pair(meta->Step, meta->Progress)) {
    // The server has not heard of levels that were won offline, or since it was asked. Its MultiplierTime counts if
    // OnTimeHack has reset ours.
    meta->MultiplierTime = std::max<int64_t>(meta->MultiplierTime, info.multipliertime());
    MarathonMetaDao::Instance().UpdateEntity(meta);
    SendSyncProgressCommand();
  } else {
    // The server is level or ahead, so its state is taken as a whole.
    meta->Step = info.step();
    meta->Progress = info.progress();
    meta->MultiplierTime = info.multipliertime();
    // Progress and flags belong in one write. A flag cleared without the new progress would leave
    // old steps looking settled.
    MarathonMetaDao::Instance().Write([&] {
      MarathonMetaDao::Instance().UpdateEntity(meta);
      IsUntold.Set(false);
      IsOvertaken.Set(false);
    });
  }
  LogManager::LogInfo(LogTag::Marathon, "Marathon info meta received: {0} | {1} | {2} | {3}", meta->Id, meta->Step,
                      meta->Progress, meta->MultiplierTime);
  StopWaitingForInfo();
  OnCurrentEventChanged();
}
void MarathonEventService::OnFullSync() {
  if (CurrentMeta() && InventorySync::Instance().IsOvertaken()) IsOvertaken.Set(true);
  // An overtaken event is not eligible, so it needs a test of its own, or its question would not
  // be sent.
  if (IsPlaying() || IsOvertaken()) AskForInfo();
}
// Times that were reached with a moved clock do not count: the server tells the true ones.
void MarathonEventService::OnTimeHack() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  meta->MultiplierTime = 0;
  MarathonMetaDao::Instance().UpdateEntity(meta);
  AskForInfo();
}

void MarathonEventService::ResetProgressCache() {
  const bool isDouble = ScoreMultiplierRemainingTime() >= 0;
  // Replaces the whole result, with its event, gain and rewards. Multiplier 0 marks that the
  // double time is not known yet; StopWaitingForInfo then sets the real one.
  _lastLevel = {.Step = CurrentStep(),
                .Progress = CurrentProgress(),
                .Multiplier = _isWaitingForInfo ? 0
                              : isDouble        ? 2
                                                : 1};
}

int MarathonEventService::GetRandomItemCount() {
  if (!IsPlaying()) return 0;
  const auto& level = LevelDataService::Instance();
  // The same seed and level give the same number again, so the count can be asked for repeatedly.
  // The sum is unsigned because it may overflow, which is undefined for int.
  return CurrentEventData()->GetRandomKeyAmount(int(unsigned(level.Seed()) + unsigned(level.LoadedLevelIndex())));
}
int MarathonEventService::GetCurrentGoalType() {
  // Yellow is 1 and so gives the first key item, Blue is 4 and gives the one three further on. The
  // item indices must therefore follow each other in the order of the colours.
  constexpr int beforeFirstKey = ItemTypeService::MarathonKey1ItemIndex - 1;
  if (IsPlaying()) return beforeFirstKey + int(GetCurrentEventType());
  // The event may end while its keys lie in a level.
  const int inLevel = GameplayCacheService::Instance().KeyChallengeGoalType;
  return inLevel ? inLevel : ItemTypeService::MarathonKey1ItemIndex;
}
void MarathonEventService::IncreaseCollectCount() {
  // Saved with each key, so that OnLevelResume can go on from the same count.
  GameplayCacheService::Instance().KeyChallengeProgress = ++_keysInLevel;
}

void MarathonEventService::OnLevelStart() {
  // Comes before the test, so that keys of a level that was left do not count in the next one.
  _keysInLevel = 0;
  if (!IsPlaying()) return;
  ResetProgressCache();
  // Read after the reset, which has just worked out the multiplier for this level.
  _hadScoreMultiplier = _lastLevel.Multiplier == 2;
  GameplayCacheService::Instance().SetKeyChallengeEventInfo(CurrentEventId(), Playing, GetCurrentGoalType());
}
void MarathonEventService::OnLevelResume() {
  const auto& saved = GameplayCacheService::Instance();
  // Saved keys count only if they belong to the event that runs now.
  if (!IsPlaying() || !saved.ShouldLoadKeyChallengeData(CurrentEventId(), Playing)) return;
  ResetProgressCache();
  _keysInLevel = saved.KeyChallengeProgress;
}

void MarathonEventService::OnLevelWon(int) {
  if (!IsPlaying()) return;
  // Three keys with multiplier 2 bring 6.
  const int gained = _keysInLevel * _lastLevel.Multiplier;
  _keysInLevel = 0;
  if (gained == 0) return;
  // Taken before Progress moves the step, because the tile starts its replay from here. Progress
  // then reads Gained and adds the rewards.
  _lastLevel = {.Event = CurrentEvent(),
                .Step = CurrentStep(),
                .Progress = CurrentProgress(),
                .Multiplier = _lastLevel.Multiplier,
                .Gained = gained};
  Progress();
  // The claim runs later, when _lastLevel may have been reset, so it gets its own copy of the
  // rewards. CurrentStep already points past the completed ones: after steps 0 and 1 it is 2, and
  // lastStep is 1.
  if (!_lastLevel.Rewards.empty())
    LevelWonClaimSortService::Instance().RegisterClaimOperation(
        LevelWonClaimSortOrder::Marathon,
        [this, rewards = _lastLevel.Rewards, lastStep = CurrentStep() - 1] { ClaimRewards(rewards, lastStep); });
  SendSyncProgressCommand();
  // Made after Progress, so that the result it receives contains the rewards.
  std::make_shared<MarathonProgressFlowTask>(_lastLevel)->Register();
  LogManager::LogInfo(LogTag::Marathon,
                      "Gained marathon progress amount: {0} Current step: {1} Total Progress Amount: {2}", gained,
                      CurrentStep(), CurrentProgress());
}

void MarathonEventService::Progress() {
  auto& rewards = _lastLevel.Rewards;
  const auto& event = *CurrentEventData();
  const auto meta = CurrentMeta();
  meta->Progress += _lastLevel.Gained;
  // One level can complete several steps, and what is left over counts for the next. With targets
  // 5 and 8, progress 3 and a gain of 9 make 12: step 0 is paid, and 7 of 8 remain in step 1.
  for (; meta->Step < event.StepCount() && meta->Progress >= event.Target(meta->Step); ++meta->Step) {
    meta->Progress -= event.Target(meta->Step);
    rewards.push_back(event.Reward(meta->Step));
    GameAnalytics::SendKeyChallengeClaimData(CurrentEventId(), event.Variant(), meta->Step, rewards.back());
  }
  // The rewards tell that this very level has completed the event.
  if (!rewards.empty() && meta->Step >= event.StepCount())
    AppsFlyerService::Instance().SendEvent({.Name = "key_challenge_complete"});
  _lastLevel.IsEventCompleted = meta->Step >= event.StepCount();
  MarathonMetaDao::Instance().UpdateEntity(meta);

  const auto& news = ApplicationActionService::Instance();
  const int startTime = int(CurrentEvent()->StartTime);
  news.OnEventProgressGained({GetEventType(), _lastLevel.Gained, startTime});
  // Here the step is the number of completed ones, while the analytics record above counts from 0:
  // after the first step the news says 1 and the record says 0.
  if (!rewards.empty()) news.OnEventStageCompleted({GetEventType(), meta->Step, startTime});
}

// Runs in the same write as the won level, which also stores the steps that are paid here.
void MarathonEventService::ClaimRewards(const std::vector<RewardData>& rewards, int lastStep) {
  // Double keys are a time rather than a stock of items, so they are added to the event's own row.
  // Other types are passed over here.
  const auto claimDoubleKeys = [this](const RewardData& reward) {
    if (reward.RewardType == InventoryType::DoubleKey) AddScoreMultiplierTime(reward.Amount);
  };
  ClaimService::Instance().ClaimRewards(rewards, [] {},
                                        {.Reason = ClaimReason{"MarathonRewardClaim", lastStep},
                                         .IsSeenArriving = true,
                                         .PlaceHolderInventoryClaimAction = claimDoubleKeys});
}
void MarathonEventService::AddScoreMultiplierTime(int seconds) {
  const auto meta = CurrentMeta();
  // Time is added to the end of a running multiplier, or to now if it is over. At 1000, with an
  // end at 1300, 600 seconds lead to 1900; with an end at 900 they lead to 1600.
  meta->MultiplierTime = seconds + std::max(meta->MultiplierTime, TimeService::Instance().CurrentTimeInSeconds());
  MarathonMetaDao::Instance().UpdateEntity(meta);
  SendSyncProgressCommand();
}
void MarathonEventService::SendSyncProgressCommand() {
  // Must be set before sending, because AddInventoryCommands adds the progress only while this
  // flag is true.
  IsUntold.Set(true);
  InventoryService::Instance().SendInventoryToBackend();
}
void MarathonEventService::AddInventoryCommands(CommandList& commands) {
  const auto meta = CurrentMeta();
  // An overtaken device keeps quiet, as its last steps no longer count.
  if (!meta || !IsUntold() || IsOvertaken()) return;
  const auto onTold = [this](const MarathonMetaEntity& told) {
    const auto now = CurrentMeta();
    const auto progress = [](const MarathonMetaEntity& of) {
      return std::tuple(of.Id, of.Step, of.Progress, of.MultiplierTime);
    };
    // More may have been won while the message was under way. If step 2 with 3 keys was told and
    // the player now has 9, the flag stays, and the next message tells the rest.
    if (now && progress(*now) == progress(told)) IsUntold.Set(false);
  };
  commands.push_back(
      std::make_shared<SyncMarathonProgressCommand>(meta, Callback<const MarathonMetaEntity&>{this, onTold}));
}
}  // namespace game
