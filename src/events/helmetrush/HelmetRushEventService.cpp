/*
 * Works out where the player stands in the current helmet rush and carries his streak and helmets
 * through a level. State derives the answer anew from the event, his row, his level and the time;
 * Refresh compares it with the remembered _state and tells the subscribers. A level runs from
 * OnLevelStart or OnLevelResume through OnLevelWon or OnLevelLost to OnLevelEnd. The streak leaves
 * the row at the start, comes back one higher after a counted win, and is restored on the home
 * screen if the level was neither won nor lost.
 */
#include "events/helmetrush/HelmetRushEventService.h"

#include <HelmetRush/helmetRushParticipantMeta.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>

#include <algorithm>

#include "analytics/RecordSources.h"
#include "backend/HomeCommands.h"
#include "database/dao/GeneralDao.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/DelayedRewardService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "system/ApplicationActionService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum HelmetRushEventState;

namespace {
HelmetRushEventService& Rush() {
  return HelmetRushEventService::Instance();
}
const Listed<LiveEvent> Event{{LiveEvent::Place::HelmetRush, InitializeService<HelmetRushEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::HelmetRush,
                                         .EventType = EventType::HelmetRush,
                                         .Template = "HelmetRushEventDisplay",
                                         .LockedTemplate = "HelmetRushLockedDisplay",
                                         .Name = "helmet_rush"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::HelmetRush, EventType::HelmetRush, DisplayType::HelmetRush, "HelmetRushTutorialDialog"}};
const Listed<HomeCommands> AtHome{
    {HomeCommands::Place::HelmetRush, [](CommandList& commands) { Rush().AddHomeCommands(commands); }}};

// An event counts as played only in the Playing state; 0 stands for none.
int PlayedEvent() {
  return Rush().IsPlaying() ? Rush().CurrentEventId() : 0;
}
void AddLevelInfo(Payload& info) {
  info.Add("helmet_rush_level_start_progress", Rush().CurrentProgress())
      .Add("helmet_rush_level_start_multiplier",
           HelmetRushEventService::GetProgressMultiplier(Rush().WinStreakAtLevelStart()));
}
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::HelmetRush,
                                        .Key = "helmet_rush",
                                        .EventId = &PlayedEvent,
                                        .AddToLevelEnd = &AddLevelInfo}};

constexpr int MinRemainingTimeToJoin = 3600;  // seconds
constexpr int OfflineProgressCap = 100;       // how many helmets count before the server has heard of them
}  // namespace

int HelmetRushEventService::GetProgressMultiplier(int winStreak) {
  // The index is the number of wins before this level: 0 gives 1 helmet, 3 gives 6, and 4 or more
  // give 10. The sign is tested before the cast to size_t, and a negative streak gives 10 too.
  static constexpr int helmets[] = {1, 2, 4, 6, 10};
  return winStreak >= 0 && size_t(winStreak) < std::size(helmets) ? helmets[winStreak] : 10;
}
int HelmetRushEventService::UnlockLevel() const {
  return LevelDependencies::HelmetRush;
}

HelmetRushEventState HelmetRushEventService::State() const {
  // The order of the tests matters. The states from WaitingForLevelRequirement on are returned
  // only when the player has a row, and callers rely on this when they use CurrentMeta without a
  // null check after testing the state.
  const Row event = CurrentEvent();
  if (!event) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  const Meta meta = CurrentMeta();
  if (!meta) return WaitingForJoin;
  // With 3599 seconds left, a player without a group finds the event gone, while one who has
  // joined plays on to the last second.
  if (!meta->IsJoinedToChallenge && RemainingTime() < MinRemainingTimeToJoin) return NotAvailable;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (!meta->IsJoinedToChallenge) return WaitingForChallengeJoin;
  if (RemainingTime() > 0) return Playing;
  return meta->IsRankRewardClaimed ? Finished : WaitingForClaim;
}
// Helmets that the server has not heard of in time do not count.
void HelmetRushEventService::Refresh() {
  const HelmetRushEventState state = State();
  // With 37 helmets here and 30 synced, the row goes back to 30. This happens once the time is
  // over and before the rank is claimed.
  if (const Meta meta = CurrentMeta(); state == WaitingForClaim && meta->HelmetProgress != meta->LastSyncedProgress) {
    meta->HelmetProgress = meta->LastSyncedProgress;
    HelmetRushMetaDao::Instance().UpdateEntity(meta);
  }
  if (state != _state)
    LogManager::LogInfo(LogTag::HelmetRush, "HelmetRush state changed from {0} to {1}!", EnumName(_state),
                        EnumName(state));
  // Compared before _state is overwritten, so the server is asked once, when the end of play is
  // noticed. If the first Refresh already finds WaitingForClaim, nothing is asked here.
  const bool hasEnded = _state == Playing && state == WaitingForClaim;
  _state = state;
  if (hasEnded) AskForInfo();  // only the server knows who has won
  // Called even when the state is the same, because helmets or rank may have changed within it.
  OnCurrentEventChanged();
}

// In its last hour the event is only for players who are already in a group.
bool HelmetRushEventService::IsEventShownAndLaterThan(int64_t time) {
  if (RemainingTime() < MinRemainingTimeToJoin) return IsPlaying();
  return CatalogueEventServiceBase::IsEventShownAndLaterThan(time);
}
bool HelmetRushEventService::IsOpenAndAvailable() {
  const HelmetRushEventState state = State();
  return state != NotAvailable && state != NotShown && state != WaitingForJoin && state != Finished;
}
bool HelmetRushEventService::IsReadyToOpenFirstTime() {
  // The choice comes first because State judges only the event that is current.
  ChooseEvent();
  return State() == NotShown && RemainingTime() >= MinRemainingTimeToJoin;
}

bool HelmetRushEventService::IsOverForPlayer() {
  const HelmetRushEventState state = State();
  // NotAvailable includes a player who has not joined before the last hour, so for him the event
  // is over early.
  return state == NotAvailable || state == Finished;
}
void HelmetRushEventService::ChooseEvent() {
  const int before = CurrentEventId();
  TryChooseEvent(LogTag::HelmetRush, "Helmet rush event entry for latest joined meta entry is null!");
  const int eventId = CurrentEventId();
  // The fields below belong to one event, so they are reset only when the id changes.
  if (eventId == before) return;
  _winStreakAtLevelStart = 0;
  _isStreakAtRisk = false;
  // While helmets still wait to fly to the tile, it starts without a rank; otherwise it may show
  // the current one at once.
  _lastSeenRank = HelmetRushProgressFlowTask::IsWaiting() ? 0 : CurrentRank();
  _participants.reset();
  if (eventId != 0 && !CurrentMeta()) AskForInfo();  // the player may have joined it on another device
  Refresh();
}
void HelmetRushEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  ChooseEvent();
  // ChooseEvent returns early when the id has stayed the same, so new data for the same event
  // needs its own Refresh.
  if (isCurrentEventChanged) Refresh();
}

void HelmetRushEventService::Store(const Meta& meta) {
  // The level methods write with UpdateEntity instead, which tells no subscriber; the Refresh in
  // OnLevelEnd makes up for that.
  HelmetRushMetaDao::Instance().InsertOrUpdateEntity(meta);
  Refresh();
}
int HelmetRushEventService::CurrentProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->HelmetProgress : 0;
}
int HelmetRushEventService::CurrentRank() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->Rank : 0;
}
int HelmetRushEventService::CurrentWinStreak() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->WinStreak : 0;
}
int64_t HelmetRushEventService::GroupId() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->GroupId : 0;
}

void HelmetRushEventService::Initialize() {
  EventServiceBase::Initialize();
  ChooseEvent();
}
// The loaded data may belong to another player.
void HelmetRushEventService::OnGameStateLoaded() {
  // Clearing the event makes ChooseEvent see a change even if it picks the same id again, so
  // streak, rank and standings of the former player are dropped.
  SetCurrentEvent(nullptr);
  ChooseEvent();
}
void HelmetRushEventService::OnMainSceneInitialize() {
  // The flag is cleared even without a row. This has to come before ChooseEvent, which sets the
  // saved streak to 0 when a new event begins.
  if (const Meta meta = CurrentMeta(); std::exchange(_isStreakAtRisk, false) && meta) {
    meta->WinStreak = _winStreakAtLevelStart;  // called home by the server, the player has not lost
    HelmetRushMetaDao::Instance().UpdateEntity(meta);
  }
  _wasInfoShown = false;
  for (const auto& [type, amount] : TakePaidStepRewards())  // nobody will show these rewards any more
    DelayedRewardService::Instance().TakeOver(type, amount).Release();
  ChooseEvent();
  OnProgressSeen();
  TryJoin();
  Refresh();
}

// The streak is at risk until the level is won.
void HelmetRushEventService::OnLevelStart() {
  const HelmetRushEventState state = State();
  if (state != WaitingForChallengeJoin && state != Playing) return;
  const Meta meta = CurrentMeta();
  // A streak of 3 moves to the field and the row holds 0, so quitting the game in the level costs
  // the streak. A win later writes 4.
  _winStreakAtLevelStart = std::exchange(meta->WinStreak, 0);
  _isStreakAtRisk = true;
  HelmetRushMetaDao::Instance().UpdateEntity(meta);
  auto& saved = GameplayCacheService::Instance();
  saved.HelmetRushWinStreak = _winStreakAtLevelStart;
  // Id and state are saved with the streak, so that OnLevelResume can have them checked against
  // the current ones before it takes the streak back.
  saved.SetHelmetRushEventInfo(meta->Id, int(state));
}
void HelmetRushEventService::OnLevelResume() {
  const HelmetRushEventState state = State();
  if (state != WaitingForChallengeJoin && state != Playing) return;
  const auto& saved = GameplayCacheService::Instance();
  if (!saved.ShouldLoadHelmetRushData(CurrentEventId(), int(state))) return;
  // The row already holds 0 from OnLevelStart, so only the fields are filled again.
  _winStreakAtLevelStart = saved.HelmetRushWinStreak;
  _isStreakAtRisk = true;
}
// An answer of the server may have brought the streak back meanwhile.
void HelmetRushEventService::OnLevelLost() {
  _isStreakAtRisk = false;
  const Meta meta = CurrentMeta();
  if (!meta || meta->WinStreak == 0) return;
  meta->WinStreak = 0;
  HelmetRushMetaDao::Instance().UpdateEntity(meta);
}

// The first helmets count when the server has found a group for the player.
void HelmetRushEventService::OnLevelWon(int) {
  _isStreakAtRisk = false;
  const HelmetRushEventState state = State();
  const Meta meta = CurrentMeta();
  // State lets a player in at the unlock level itself, but a first win counts only above it. The
  // row is read after the state test, since it may be null in other states.
  const bool isFirstWin = state == WaitingForChallengeJoin && meta->HelmetProgress == 0 &&
                          InventoryService::Instance().CurrentLevel() > UnlockLevel();
  if (state != Playing && !isFirstWin) return;
  // The gain follows the streak before this win: after 2 wins in a row the level brings 4 helmets,
  // and the streak becomes 3.
  const int gain = GetProgressMultiplier(_winStreakAtLevelStart), streak = _winStreakAtLevelStart + 1;
  // With 128 helmets, 30 of them synced, a gain of 6 stops at 130 instead of 134.
  const int progress = std::min(meta->HelmetProgress + gain, meta->LastSyncedProgress + OfflineProgressCap);
  LogManager::LogInfo(LogTag::HelmetRush, "Helmet Rush - Win streak: {0} -> {1} / Progress: {2} -> {3}",
                      _winStreakAtLevelStart, streak, meta->HelmetProgress, progress);
  // With 0 helmets the row stays as it is, and only the message carries the new numbers until the
  // server has answered.
  if (meta->HelmetProgress > 0) {
    meta->HelmetProgress = progress;
    meta->WinStreak = streak;
    HelmetRushMetaDao::Instance().UpdateEntity(meta);
  }
  // First helmets fly only with a connection, as without one no answer can confirm them.
  if (meta->HelmetProgress > 0 || NetworkUtils::IsThereConnection()) HelmetRushProgressFlowTask::TryRegister(gain);
  StateMessage message = CurrentState();
  // Set by hand, because after a first win the row does not hold these values.
  message.set_progress(progress);
  message.set_levelwinstreak(streak);
  SendState(message);
  ApplicationActionService::Instance().OnEventProgressGained({GetEventType(), gain, int(CurrentEvent()->StartTime)});
}
void HelmetRushEventService::OnTimeHack() {
  // Without this, the next home screen would write the old streak back into the row.
  _isStreakAtRisk = false;
  AskForInfo();
}
void HelmetRushEventService::OnLevelEnd() {
  // Has to come first, since the tests below read _state and not State().
  Refresh();
  const Row event = CurrentEvent();
  if (_state == WaitingForClaim) HelmetRushFlow::TryRegisterResult();
  if (_state == WaitingForChallengeJoin && event->SeenState == IndicatorState::Shown && !ShouldShowTutorial() &&
      NetworkUtils::IsThereConnection())
    HelmetRushFlow::TryRegisterJoin();
}

bool HelmetRushEventService::IsLessonWaiting(const HelmetRushMetaEntity& meta) {
  return meta.IsWaitingFingerTutorial && !GeneralDao::Instance().DidShowEventTutorialBefore(EventType::HelmetRush);
}
bool HelmetRushEventService::ShouldShowTutorial() {
  const HelmetRushEventState state = State();
  // The state is tested first because these three states guarantee the row that is used next.
  return (state == WaitingForChallengeJoin || state == Playing || state == WaitingForClaim) &&
         IsLessonWaiting(*CurrentMeta());
}
// The lesson explains the road as well.
void HelmetRushEventService::SetTutorialAsShown() {
  const Meta meta = CurrentMeta();
  if (!meta || !IsLessonWaiting(*meta)) return;
  EventServiceBase::SetTutorialAsShown();
  meta->IsWaitingFingerTutorial = false;
  // Without a road the flag stays set, so that a road that comes later still gets its lesson.
  if (meta->IsMarathonActive) meta->IsWaitingMarathonTutorial = false;
  Store(meta);
  SendState(CurrentState());
}
bool HelmetRushEventService::IsMarathonTutorialDue() const {
  const Meta meta = CurrentMeta();
  // The road's lesson waits for the general one, which may make it needless.
  return meta && Marathon() && meta->IsWaitingMarathonTutorial && !IsLessonWaiting(*meta);
}
void HelmetRushEventService::OnMarathonTutorialShown() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->IsWaitingMarathonTutorial = false;
  Store(meta);
  SendState(CurrentState());
}
}  // namespace game
