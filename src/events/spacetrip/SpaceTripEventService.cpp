/*
 * Keeps the player's space trip: which event is current, its state, and the balls, win streak and
 * claimed steps in its meta row. ChooseEvent picks the event, and GetState derives the state from
 * the clock, the rows and the previous state. A level start takes the streak away, a win returns
 * it along with balls, and the level end lets a finished trip go and queues dialogs. The board
 * reports through SetBallCount and SetTotalProgressAndClaimSteps, which pays the steps reached and
 * finally converts the balls left. Changes go into the row first, and subscribers hear of them
 * afterwards.
 */
#include "events/spacetrip/SpaceTripEventService.h"

#include <algorithm>

#include "analytics/RecordSources.h"
#include "events/AnswerStatus.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/spacetrip/SpaceTripCommands.h"
#include "events/spacetrip/SpaceTripFlow.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "social/notifications/NotificationService.h"
#include "system/ApplicationActionService.h"

namespace game {
namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::SpaceTrip, InitializeService<SpaceTripEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::SpaceTrip,
                                         .EventType = EventType::SpaceTrip,
                                         .Template = "SpaceTripEventDisplay",
                                         .LockedTemplate = "SpaceTripLockedDisplay",
                                         .Name = "space_trip"}
                                   .Listing()};
// With three days left the notification is set for two days from now. With a day or less to go, or
// outside the Playing state, none is set.
const Listed<SleepNotifications> LastDay{{SleepNotifications::Place::SpaceTrip, [] {
  auto& event = SpaceTripEventService::Instance();
  const int64_t untilLastDay = event.RemainingTime() - Constants::OneDayInSeconds;
  if (event.IsPlaying() && untilLastDay >= 1)
    NotificationService::TrySetNotification(untilLastDay, NotificationIdentifier::SpaceTrip24Hours);
}}};

// Gives 0 in every state but Playing. IsPlaying recomputes the state, so even this question can
// raise OnEventStateChanged.
int PlayedTrip() {
  auto& event = SpaceTripEventService::Instance();
  return event.IsPlaying() ? event.CurrentEventId() : 0;
}
void AddTripInfo(Payload& info) {
  const auto& event = SpaceTripEventService::Instance();
  info.Add("space_trip_stage", event.LastClaimedStep()).Add("space_trip_total_ball", event.CurrentBallCount());
}
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::SpaceTrip,
                                        .Key = "space_trip",
                                        .EventId = PlayedTrip,
                                        .AddToLevelEnd = AddTripInfo}};
}  // namespace

int SpaceTripEventService::GetProgressMultiplier(int winStreak) {
  static constexpr int balls[MaxStreakStep + 1] = {1, 2, 4, 6, 10};
  // The clamp lets a streak of any length use the table: 3 gives 6, while 4 and 9 both give 10.
  return balls[std::clamp(winStreak, 0, MaxStreakStep)];
}
int SpaceTripEventService::UnlockLevel() const {
  return LevelDependencies::SpaceTrip;
}
bool SpaceTripEventService::IsOpenAndAvailable() {
  const auto state = GetState();
  // Depends on the order of the enum. A trip that still waits for the level requirement counts as
  // open, a Completed one does not.
  return state >= SpaceTripEventState::WaitingForLevelRequirement && state <= SpaceTripEventState::ShowingFinished;
}

// Returns a copy, or default values while the player does not take part, so that the getters need
// no null check. Changes to the copy are lost: to modify the trip, take the row from CurrentMeta
// and pass it to Store.
SpaceTripMetaEntity SpaceTripEventService::Meta() const {
  const auto meta = CurrentMeta();
  return meta ? *meta : SpaceTripMetaEntity();
}
const SpaceTripSegmentData* SpaceTripEventService::CurrentSegmentData() const {
  const auto* event = CurrentEventData();
  return event ? event->Segment(CurrentSegment()) : nullptr;
}
int SpaceTripEventService::TotalStepCount() const {
  const auto* segment = CurrentSegmentData();
  return segment ? segment->StepCount() : 0;
}
int SpaceTripEventService::GetStepTarget(int step) const {
  const auto* segment = CurrentSegmentData();
  return segment ? segment->Target(std::clamp(step, 0, segment->StepCount() - 1)) : 0;
}
RewardData SpaceTripEventService::GetStepReward(int step) const {
  const auto* segment = CurrentSegmentData();
  return segment ? segment->Reward(std::clamp(step, 0, segment->StepCount() - 1)) : RewardData();
}
bool SpaceTripEventService::IsAllStepsCompleted() const {
  const int steps = TotalStepCount();
  // Without a segment the step count is 0, and 0 claimed steps would pass for a finished trip;
  // hence the first condition.
  return steps > 0 && LastClaimedStep() >= steps;
}
// Each target counts from the step before.
std::pair<int, int> SpaceTripEventService::StepAndProgress(int totalProgress) const {
  // With targets 10, 20 and 30, a total of 35 uses up 10 and 20 and gives step 2 with progress 5.
  // A total of exactly 10 already completes the first step and gives step 1 with progress 0. Past
  // the last step, the surplus stays in the second number.
  int step = 0;
  const auto* segment = CurrentSegmentData();
  while (segment && step < segment->StepCount() && totalProgress >= segment->Target(step))
    totalProgress -= segment->Target(step++);
  return {step, totalProgress};
}
int SpaceTripEventService::CurrentRelativeProgress() const {
  return StepAndProgress(CurrentTotalProgress()).second;
}
SpaceTripInfo SpaceTripEventService::Info() const {
  const auto* event = CurrentEventData();
  const Row row = CurrentEvent();
  return {.EventId = row ? row->Id : 0,
          .Segment = CurrentSegment(),
          .LastClaimedStep = LastClaimedStep(),
          .TotalProgress = CurrentTotalProgress(),
          .Variant = event ? event->Variant() : FeatureVariantData(),
          .StageTargetScore = GetStepTarget(LastClaimedStep()),
          .BallCount = CurrentBallCount()};
}
bool SpaceTripEventService::IsJoinDialogShown() const {
  const Row event = CurrentEvent();
  return event && event->SeenState == IndicatorState::Seen;
}

SpaceTripEventState SpaceTripEventService::GetState() {
  // The new state is in place before the event goes out, because subscribers may call GetState
  // again from their handlers.
  const auto before = std::exchange(_state, FindState());
  // Must also precede the event: a nested GetState that found the flag unset would move
  // ShowingFinished straight on to Completed.
  if (_state == SpaceTripEventState::ShowingFinished) _staysFinished = true;
  if (_state == before) return before;
  LogManager::LogInfo(LogTag::SpaceTrip, "Space Trip service state updated: {0} -> {1}", int(before), int(_state));
  OnEventStateChanged();
  return _state;
}
// The order of the checks matters. Those that need no meta row come first, and everything after
// the WaitingForJoin line may rely on one. The method changes nothing itself; GetState stores its
// result.
SpaceTripEventState SpaceTripEventService::FindState() const {
  using enum SpaceTripEventState;
  const Row event = CurrentEvent();
  if (!event) return NotAvailable;
  // Completed is final for this event: only Forget, which resets the state, leads out of it.
  if (_state == Completed) return Completed;
  const auto meta = CurrentMeta();
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  const bool isTimeUp = now > event->FinishTime;
  // Once time is up, a player who never joined has nothing to finish, whereas one with a meta row
  // goes on to the ending states.
  if (now < event->StartTime || (isTimeUp && !meta)) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  // No row can mean that the player has not joined or that the server has not answered yet. Until
  // a reply is noted the two cannot be told apart, so nobody is invited to join.
  if (!meta && !_didReceiveAnyGetInfoReply) return WaitingForMeta;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (!meta) return WaitingForJoin;
  if (!CurrentSegmentData()) return NotAvailable;

  const bool isSpent = meta->BallCount < 1 || meta->IsExtraBallRewardClaimed, isDone = IsAllStepsCompleted();
  // While the flag is set, a finished trip stays on show. After OnLevelEnd has cleared it,
  // ShowingFinished becomes Completed. A trip with all steps done and no balls left is Completed
  // at once, unless it comes from FinishedWithExtraBall: then the player still gets to see the
  // ending.
  if (!_staysFinished) {
    if (_state == ShowingFinished) return Completed;
    if (_state != FinishedWithExtraBall && isDone && isSpent) return Completed;
  }
  if (!isTimeUp && !isDone) return Playing;
  return isSpent ? ShowingFinished : FinishedWithExtraBall;
}

void SpaceTripEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}
void SpaceTripEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  if (isCurrentEventChanged) Forget();
  ChooseEvent();
  // Closes the board of a trip that was postponed: its lesson would wait for a shot that is refused.
  if (GetState() == SpaceTripEventState::NotAvailable) OnSyncedInfoReceived();
}

// An event that has ended while the player still had balls takes precedence over the one that goes on now.
SpaceTripEventService::Row SpaceTripEventService::FindLastChance() {
  // An ended event is kept if its balls are not yet converted, or if the command reports its state
  // as overtaken. In all other cases the null result lets ChooseEvent take the active event.
  const Row event =
      JoinedEvent(LogTag::SpaceTrip, "Space Trip entry for latest expired meta entry is null! Can not claim event.");
  if (!event || TimeService::Instance().CurrentTimeInSeconds() < event->FinishTime) return nullptr;
  const auto meta = SpaceTripMetaDao::Instance().GetMetaEntity(event->Id);
  const bool isLeft = meta->BallCount > 0 && !meta->IsExtraBallRewardClaimed;
  return isLeft || SetSpaceTripStateCommand::IsOvertaken(event->Id) ? event : nullptr;
}
void SpaceTripEventService::ChooseEvent() {
  const int before = CurrentEventId();
  // While the board holds the lock, the current event stays, even if it has ended or another one
  // has begun. The lock does not count if there is no current event to keep.
  if (!_board.IsLocked() || !CurrentEvent()) {
    const Row lastChance = FindLastChance();
    if (lastChance && lastChance->Id != before)
      LogManager::LogInfo(LogTag::SpaceTrip,
                          "Expired Space Trip event exist, will try to give last chance. Event id: {0}",
                          lastChance->Id);
    SetCurrentEvent(lastChance ? lastChance : ActiveEvent());
  }
  // Has to come before the request below, since it clears what is known of server replies, and
  // before Refresh, so that the old event's state does not carry over.
  if (CurrentEventId() != before) Forget();
  if (CurrentEvent() && (!CurrentMeta() || SetSpaceTripStateCommand::IsOvertaken(CurrentEventId()))) GetEventInfo();
  Refresh();
  OnCurrentEventChanged();
}
// Resets what is known of the event beside its rows.
void SpaceTripEventService::Forget() {
  // Also drops a Completed state, which FindState would otherwise keep for the next event. The
  // conversion is left alone, because the player may not have seen its reward yet.
  _state = {};
  _staysFinished = _didReceiveAnyGetInfoReply = _syncNeeded = DidSawDialogAfterEventEnd = false;
  _cachedWinStreak = 0;
  _isStreakAtRisk = false;
}

void SpaceTripEventService::Store(const SpaceTripMetaDao::Row& meta) {
  SpaceTripMetaDao::Instance().UpdateEntity(meta);
}

// If the server ends a level by reopening the home screen, the player has not lost, and keeps his win streak.
void SpaceTripEventService::OnMainSceneInitialize() {
  // The exchange stands first in the condition so that the flag is cleared even without a meta
  // row.
  if (const auto meta = CurrentMeta(); std::exchange(_isStreakAtRisk, false) && meta) {
    meta->WinStreak = _cachedWinStreak;
    Store(meta);
  }
  _conversion = {};  // the dialog that would have shown it is gone with the last home screen
  ChooseEvent();
}
// The start of a level resets the win streak and a win restores it, so that nobody keeps it by closing the game.
void SpaceTripEventService::OnLevelStart() {
  if (!IsPlaying()) return;
  const auto meta = CurrentMeta();
  auto& saved = GameplayCacheService::Instance();
  // With a streak of 3, both caches get 3 and the row gets 0. Despite its name,
  // SpaceTripMultiplier holds the streak and not the number of balls.
  _cachedWinStreak = saved.SpaceTripMultiplier = std::exchange(meta->WinStreak, 0);
  _isStreakAtRisk = true;
  Store(meta);
  // OnLevelResume passes the same pair, event and state, when it asks whether the saved streak
  // still applies.
  saved.SetSpaceTripEventInfo(CurrentEventId(), int(_state));
}
void SpaceTripEventService::OnLevelResume() {
  const auto& saved = GameplayCacheService::Instance();
  if (!IsPlaying() || !saved.ShouldLoadSpaceTripData(CurrentEventId(), int(_state))) return;
  _cachedWinStreak = saved.SpaceTripMultiplier;
  _isStreakAtRisk = true;
}
void SpaceTripEventService::OnLevelWon(int) {
  // Cleared before the early return: the level is decided, and the next home screen must not write
  // the old streak over the new one.
  _isStreakAtRisk = false;
  // The state is computed anew here, so a level won after the event's time has run out brings no
  // balls.
  if (!IsPlaying()) return;
  const auto meta = CurrentMeta();
  // The balls follow from the streak before this win: 3 earlier wins bring 6 balls, and the row
  // then gets a streak of 4.
  const int gained = GetProgressMultiplier(_cachedWinStreak), before = meta->BallCount;
  meta->BallCount = SaneCount(before + gained);
  meta->WinStreak = SaneCount(_cachedWinStreak + 1);
  Store(meta);
  LogManager::LogInfo(LogTag::SpaceTrip, "Space Trip | Level won -> Ball count: {0} -> {1}, Win streak: {2} -> {3}",
                      before, meta->BallCount, _cachedWinStreak, meta->WinStreak);
  OnBallCountSet();
  SendState();
  SpaceTripFlow::RegisterProgress(gained);
}
// A server answer that came during the level may have brought the streak back.
void SpaceTripEventService::OnLevelLost() {
  _isStreakAtRisk = false;
  const auto meta = CurrentMeta();
  if (!meta || meta->WinStreak == 0) return;
  meta->WinStreak = 0;
  Store(meta);
}
void SpaceTripEventService::OnLevelEnd() {
  // Comes before the dialogs are registered, because they ask for the state: an ending that was
  // already on show becomes Completed and is not offered again. A trip that reaches
  // ShowingFinished only now sets the flag anew and gets its dialog.
  _staysFinished = false;
  SpaceTripFlow::RegisterDialogs();
}

bool SpaceTripEventService::IsInDoubt() const {
  const auto meta = CurrentMeta();
  return meta && SetSpaceTripStateCommand::IsInDoubt(meta->Id);
}
void SpaceTripEventService::SetBallCount(int count) {
  const auto meta = CurrentMeta();
  if (!meta) return;
  const int before = std::exchange(meta->BallCount, SaneCount(count));
  Store(meta);
  LogManager::LogInfo(LogTag::SpaceTrip, "Space Trip | Set Ball Count -> Ball count: {0} -> {1}", before,
                      meta->BallCount);
  OnBallCountSet();
  SendState();
}

// `mark` is stored together with the rewards, or neither is.
void SpaceTripEventService::Claim(const std::vector<RewardData>& rewards, const ClaimReason& reason,
                                  const std::function<void()>& mark, bool isSeenArriving) {
  // Balls won as a reward belong to the trip's own row. The row is fetched for each reward, so
  // that several of them in one claim add up.
  const auto addBalls = [this](const RewardData& reward) {
    if (reward.RewardType != InventoryType::SpaceTripBall) return;
    const auto meta = CurrentMeta();
    meta->BallCount = SaneCount(meta->BallCount + SaneCount(reward.Amount));
    Store(meta);
  };
  ClaimService::Instance().ClaimRewards(
      rewards, mark, {.Reason = reason, .IsSeenArriving = isSeenArriving, .PlaceHolderInventoryClaimAction = addBalls});
}
void SpaceTripEventService::SetTotalProgressAndClaimSteps(int totalProgress) {
  const auto meta = CurrentMeta();
  const auto* segment = CurrentSegmentData();
  if (!meta || !segment) return;
  // The claimed step never goes down, so no step is paid twice. With targets 10, 20 and 30, one
  // step claimed and a total of 35, two steps are reached and only the second is paid.
  const int before = meta->LastClaimedStep, total = std::clamp(totalProgress, 0, segment->TotalPossibleProgress());
  // In doubt nothing is paid yet: OnFullSync does it.
  const int reached = IsInDoubt() ? before : std::max(before, StepAndProgress(total).first);
  std::vector<RewardData> rewards;
  for (int step = before; step < reached; ++step) rewards.push_back(segment->Reward(step));
  LogManager::LogInfo(LogTag::SpaceTrip,
                      "Space Trip | Set Total Progress -> Progress: {0} -> {1}, Last Claimed Step: {2} -> {3}",
                      meta->TotalProgress, total, before, reached);
  SpaceTripInfo info;  // with the balls that were left: the last step turns them into a reward
  const auto mark = [&] {
    meta->TotalProgress = total;
    meta->LastClaimedStep = reached;
    Store(meta);
    info = Info();
  };
  SpaceTripMetaDao::Instance().Write([&] {
    Claim(rewards, {"SpaceTripRewardClaim", reached}, mark, false);
    // Works only after the claim, whose mark has raised LastClaimedStep. Balls that the last step
    // itself has brought are converted too.
    if (IsAllStepsCompleted()) ConvertBalls();
    SendState();  // a server that heard of the rewards alone would let another device win them again
  });
  // Analytics and listeners follow after the write, when rewards and progress are stored.
  // Analytics counts steps from 1, the segment from 0.
  for (int step = before; step < reached; ++step) {
    const RewardData& reward = rewards[size_t(step - before)];
    GameAnalytics::SendSpaceTripClaimData(info, step + 1, segment->Target(step), reward);
    if (reward.RewardType == InventoryType::SpaceTripBall) OnBallStepRewardClaimed(reward.Amount);
  }
  OnBallCountSet();
  if (reached > before)
    ApplicationActionService::Instance().OnEventStageCompleted(
        {GetEventType(), reached, int(CurrentEvent()->StartTime)});
}

void SpaceTripEventService::ConvertBalls() {
  const auto meta = CurrentMeta();
  // The flag makes the conversion happen once per trip, so callers may call this again without
  // harm. In doubt the balls stay as they are.
  if (!meta || meta->IsExtraBallRewardClaimed || IsInDoubt()) return;
  // Copied now, because mark sets the count in the row to 0, while the reward, the conversion and
  // the log need the old number.
  const int balls = meta->BallCount;
  const auto* segment = CurrentSegmentData();
  const RewardData reward = segment ? segment->ExtraBallReward(balls, IsAllStepsCompleted()) : RewardData();
  const auto mark = [&] {
    meta->BallCount = 0;
    meta->IsExtraBallRewardClaimed = true;
    Store(meta);
  };
  Claim({reward}, {ConversionClaim, 0}, mark, true);
  _conversion = {balls, reward, DelayedRewardService::Instance().TakeOver(reward.RewardType, reward.Amount)};
  LogManager::LogInfo(LogTag::SpaceTrip, "Space Trip | Claimed Extra Ball Reward -> Ball Count: {0}, Reward: {1}",
                      balls, reward.ToString());
}
void SpaceTripEventService::ClaimExtraBallReward() {
  // One write spans the conversion and the sending of the state, as for the steps. Listeners are
  // told afterwards.
  SpaceTripMetaDao::Instance().Write([this] {
    ConvertBalls();
    SendState();
  });
  OnBallCountSet();
}

bool SpaceTripEventService::IsInfoDue() {
  static constexpr std::array levelsBetween = {20, 50, 100};
  const auto meta = Meta();
  // The count is checked before it is used as an index; a third reminder makes it 3 and ends the
  // series. After one reminder and a last look at level 100, the next is due from level 150.
  return IsPlaying() && !IsInDoubt() && size_t(meta.AutoShownDialogCount) < levelsBetween.size() &&
         InventoryService::Instance().CurrentLevel() >=
             meta.LastDialogSeenLevel + levelsBetween[size_t(meta.AutoShownDialogCount)];
}
void SpaceTripEventService::OnInfoAutomaticallyShown() {
  const auto meta = CurrentMeta();
  if (!meta) return;
  // Moves on to the next, longer distance. The level from which that distance counts is set in
  // OnInfoOrJoinDialogShown.
  ++meta->AutoShownDialogCount;
  Store(meta);
}
void SpaceTripEventService::OnInfoOrJoinDialogShown() {
  // This is the mark that IsJoinDialogShown reads. It belongs to the event, so it is set even for
  // a player without a meta row, who has no level to remember.
  SetEventIndicatorState(IndicatorState::Seen);
  if (const auto meta = CurrentMeta()) {
    meta->LastDialogSeenLevel = InventoryService::Instance().CurrentLevel();
    Store(meta);
  }
  OnEventDialogShown();
}
void SpaceTripEventService::SetHasInfoDialogSeen() {
  const auto meta = CurrentMeta();
  if (!meta || meta->HasSeenInfoDialog) return;
  meta->HasSeenInfoDialog = true;
  Store(meta);
}
bool SpaceTripEventService::TryConsumeTutorial() {
  const auto meta = CurrentMeta();
  if (!meta || !meta->IsFirstEventInLifetime) return false;
  // The flag is used up even if the answer is false because the player has already scored or has
  // no balls.
  meta->IsFirstEventInLifetime = false;
  Store(meta);
  return meta->TotalProgress == 0 && meta->BallCount > 0;
}
}  // namespace game
