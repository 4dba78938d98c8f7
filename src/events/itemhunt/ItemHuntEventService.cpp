/*
 * Works out where the player stands in the item hunt, and turns what he finds in levels into
 * progress and boosts. State() derives the state anew at each call from the event, the player's
 * record, the clock and the downloaded content, while Refresh() keeps the last result in _state
 * and calls OnCurrentEventChanged(). The count of a running level lives in GameplayCacheService;
 * OnLevelWon() moves it into the record through AddProgress(), and Store() saves the record, sends
 * it to the server and refreshes. Whether a level counts as boosted is noted when it begins, and
 * multiplier and bar go by that note, not by the clock.
 */
#include "events/itemhunt/ItemHuntEventService.h"

#include <ItemHunt/itemHuntParticipantMeta.pb.h>

#include <algorithm>

#include "analytics/RecordSources.h"
#include "backend/GameBackendService.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/itemhunt/ItemHuntCommands.h"
#include "events/itemhunt/ItemHuntContent.h"
#include "events/itemhunt/ItemHuntFlowTasks.h"
#include "events/itemhunt/ItemHuntLevelService.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum ItemHuntState;

namespace {
ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}
const Listed<LiveEvent> Event{{LiveEvent::Place::ItemHunt, InitializeService<ItemHuntEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::ItemHunt,
                                         .EventType = EventType::ItemHunt,
                                         .Template = "ItemHuntEventDisplay",
                                         .LockedTemplate = "ItemHuntLockedEventDisplay",
                                         .Name = "item_hunt"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::ItemHunt, EventType::ItemHunt, DisplayType::ItemHunt, "ItemHuntTutorialDialog"}};
// Gives 0 unless the state is exactly Playing, so an event that waits for its content or its claim
// is not named.
int PlayedEvent() {
  return Hunt().IsPlaying() ? Hunt().CurrentEventId() : 0;
}
// The multiplier goes by how the level began. A mode that is active now but was not running then
// is reported as active with a multiplier of 1.
void AddLevelInfo(Payload& info) {
  const bool isActive = Hunt().IsBoostModeActive();
  info.Add("item_hunt_boost_active", isActive)
      .Add("item_hunt_boost_multiplier", isActive ? Hunt().CurrentMultiplier() : 1)
      .Add("item_hunt_boost_remaining_time", Hunt().BoostModeRemainingTime());
}
// The functions are passed by address, so building this entry does not call the service yet.
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::ItemHunt,
                                        .Key = "item_hunt",
                                        .EventId = &PlayedEvent,
                                        .AddToLevelEnd = &AddLevelInfo}};

constexpr int PreDownloadLevel = 25;
constexpr int OfflineProgressThreshold = 2100;  // how much counts before the server has heard of it
}  // namespace

int ItemHuntEventService::UnlockLevel() const {
  const auto* event = CurrentEventData();
  return event ? event->UnlockLevel : 0;
}

// The first check that applies wins, so their order matters. Missing content hides all that comes
// after it: a player in a group whose pictures are not here is WaitingForDLC, and neither Playing
// nor WaitingForClaim. Each check after the one for WaitingForJoin may use the record, as that one
// has returned if there is none.
ItemHuntState ItemHuntEventService::State() const {
  const Row event = CurrentEvent();
  const auto* data = CurrentEventData();
  if (!event || !data->IsEnabled) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  const Meta meta = CurrentMeta();
  if (!meta) return WaitingForJoin;
  if (meta->IsFinished) return Finished;
  // With a LastJoinDuration of 3600, a player without a group is too late once 3600 is left, and
  // can still join at 3601.
  if (!meta->IsJoinedToChallenge && RemainingTime() <= data->LastJoinDuration) return WaitingForFinish;
  if (!ItemHuntContent::Instance().IsReady()) return WaitingForDLC;
  if (InventoryService::Instance().CurrentLevel() < data->UnlockLevel) return WaitingForLevelRequirement;
  if (!meta->IsJoinedToChallenge) return WaitingForStart;
  // Only players in a group get this far, so nobody else is ever asked to claim.
  if (RemainingTime() <= 0) return WaitingForClaim;
  return meta->IsWaitingForFingerTutorial ? WaitingForTutorial : Playing;
}
void ItemHuntEventService::Refresh() {
  const ItemHuntState state = State();
  if (state != _state)
    LogManager::LogInfo(LogTag::ItemHunt, "ItemHunt state changed from {0} to {1}!", EnumName(_state), EnumName(state));
  // Set before OnCurrentEventChanged(), so that whoever calls IsStateOld() from there compares
  // with the new state.
  _state = state;
  // NotShown is included, so the download can begin before the player has seen the event.
  if (state != NotAvailable && state != Finished) ItemHuntContent::Instance().Request(ItemHuntContent::Group);
  OnCurrentEventChanged();
}

bool ItemHuntEventService::IsOpenAndAvailable() {
  const ItemHuntState state = State();
  // Relies on the order of the enum. A state that is added between these two counts as open, too.
  return state >= WaitingForLevelRequirement && state <= WaitingForClaim;
}
bool ItemHuntEventService::IsReadyToOpenFirstTime() {
  ChooseEvent();
  return State() == NotShown;
}
bool ItemHuntEventService::CanBlockOthersInSamePlace() {
  const ItemHuntState state = State();
  return state == WaitingForJoin || state == WaitingForDLC;
}
bool ItemHuntEventService::ShouldShowLockedDisplay() {
  const auto* event = CurrentEventData();
  return event && event->ShowUnlockView && !IsLevelRequirementHasPassed();
}

// An event that the player has missed makes room for the next one.
bool ItemHuntEventService::IsOverForPlayer() {
  const ItemHuntState state = State();
  return state == NotAvailable || state == Finished || (state == WaitingForFinish && NewEvent());
}
// The list of participants and the pending boost belong to the old event, so both go when the id
// changes. If the id stays the same there is no Refresh(), and a caller that has changed something
// else must do it himself.
void ItemHuntEventService::ChooseEvent() {
  const int before = CurrentEventId();
  TryChooseEvent(LogTag::ItemHunt, "Item Hunt entry for latest joined meta entry is null.");
  if (CurrentEventId() == before) return;
  ForgetParticipants();
  _wasBoostActivated = false;
  Refresh();
}
void ItemHuntEventService::OnCatalogueStored(bool isCurrentEventChanged) {
  ChooseEvent();
  // The event can keep its id while its data changes. ChooseEvent() does nothing then, so the list
  // is dropped and the state refreshed here.
  if (!isCurrentEventChanged) return;
  ForgetParticipants();
  Refresh();
}

void ItemHuntEventService::Store(const Meta& meta) {
  ItemHuntMetaDao::Instance().UpdateEntity(meta);
  GameBackendService::Instance().Send(std::make_shared<SetItemHuntStateCommand>(*meta));
  Refresh();
}
// `lesson` names the flag to clear. The exchange returns its old value, so a lesson that is
// already marked is neither stored nor sent again.
void ItemHuntEventService::MarkAsShown(bool ItemHuntMetaEntity::* lesson) {
  const Meta meta = CurrentMeta();
  if (!meta || !std::exchange((*meta).*lesson, false)) return;
  Store(meta);
}
int ItemHuntEventService::TotalProgress() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->BoostedProgress + meta->NonBoostedProgress : 0;
}
int ItemHuntEventService::CurrentRank() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->LastSeenRank : 0;
}

void ItemHuntEventService::Initialize() {
  EventServiceBase::Initialize();
  // Subscribed before ChooseEvent(), whose Refresh() may already ask for the content. A level can
  // be running when the content arrives, so the counter is tried here as well.
  _contentReady = ItemHuntContent::Instance().OnReady.Subscribe({this, [this] {
    if (IsPlaying()) ItemHuntLevelService::TryShowCounter();
    Refresh();
  }});
  ChooseEvent();
}
void ItemHuntEventService::OnMainSceneInitialize() {
  ChooseEvent();
  TryJoin();
  const ItemHuntState state = State();
  if (state == NotAvailable || state == Finished) {
    ItemHuntContent::Instance().Release();
    if (InventoryService::Instance().CurrentLevel() >= PreDownloadLevel)
      ItemHuntContent::Instance().RequestEarly(ItemHuntContent::Group);
  } else if (state != NotShown && state != WaitingForJoin) {
    ItemHuntContent::Instance().Request(ItemHuntContent::Group);  // again, as all earlier tries may have failed
    GameBackendService::Instance().Send(InfoCommand(IsListStale(), {}, {}));
    FindRank();
  }
  // Runs in each state, and without a message. A touch on the tile makes the same call with one.
  TryFinishUnjoined(false);
}

void ItemHuntEventService::OnLevelStart() {
  // Cleared even if the event is not being played, so that a boost from an earlier level is not
  // announced after this one.
  _wasBoostActivated = false;
  if (!IsPlaying()) return;
  BeginCounting(IsBoostModeActive());
  ItemHuntLevelService::TryBegin();
}
// What is found counts even while the event's pictures are still being downloaded. What was found for another event
// does not.
void ItemHuntEventService::OnLevelResume() {
  if (const ItemHuntState state = State(); state != Playing && state != WaitingForDLC) return;
  // If the cache has no count for this event, the level starts again from 0 and counts as not
  // boosted, even while a mode is running.
  if (!GameplayCacheService::Instance().CanLoadItemHuntData(CurrentEventId())) BeginCounting(false);
  ItemHuntLevelService::TryBegin();
}
void ItemHuntEventService::BeginCounting(bool isBoosted) {
  auto& level = GameplayCacheService::Instance();
  level.ItemHuntEventId = CurrentEventId();
  level.ItemHuntProgress = 0;
  level.ItemHuntIsBoostModeActive = isBoosted;
}

// The cached count carries the id of its event. If the current event is another one, the count is
// worth 0 here.
int ItemHuntEventService::GainedProgress() const {
  const auto& level = GameplayCacheService::Instance();
  return CurrentEvent() && level.ItemHuntEventId == CurrentEvent()->Id ? level.ItemHuntProgress : 0;
}
void ItemHuntEventService::OnLevelWon(int) {
  // Read once for the whole method: a win in WaitingForStart asks for a group, but its items are
  // not added, as that takes Playing.
  const ItemHuntState state = State();
  if (state == WaitingForStart)
    GameBackendService::Instance().Send(std::make_shared<JoinItemHuntChallengeCommand>(
        CurrentEventId(), CurrentEventData()->MatchConfigId, CurrentEventData()->Variant));
  const int items = GainedProgress();
  if (state != Playing || items < 1) return;
  const int multiplier = CurrentMultiplier();
  AddProgress(items);
  // A mode that is active now, though the level began without one, is treated as started by this
  // win.
  if (IsBoostModeActive() && !WasBoostedOnLevelStart()) OnBoostModeStarted();
  ItemHuntProgressFlowTask::TryRegister(items * multiplier);
}
// Needs a record, which the state Playing ensures in OnLevelWon(). The multiplier and the old
// total are read before the sums change.
void ItemHuntEventService::AddProgress(int items) {
  const Meta meta = CurrentMeta();
  const int multiplier = CurrentMultiplier();
  const int total = TotalProgress();
  const bool isOnline = NetworkUtils::IsThereConnection();
  int gain = items * multiplier;
  // Offline, the total may get at most the threshold ahead of the last synced one. With 5000
  // synced, a total of 7000 and 60 items at multiplier 2, the gain is cut from 120 to 100. The
  // limit covers all offline levels together, as LastSyncedProgress only moves online.
  if (!isOnline) gain = std::min(gain, std::max(0, meta->LastSyncedProgress + OfflineProgressThreshold - total));
  if (WasBoostedOnLevelStart()) {
    meta->BoostedProgress += gain;
  } else {
    meta->NonBoostedProgress += gain;
    // What is more than a full bar does not count for the next one.
    const auto mode = CurrentBoostMode();
    // With a target of 100 and 80 in the bar, a gain of 50 adds 20 to the bar and starts the mode,
    // while NonBoostedProgress still gets all 50. Without a current mode the bar takes the whole
    // gain.
    const int missing = mode ? mode->TargetScore - BoostPlace().Progress : 0;
    const bool isFull = mode && gain >= missing;
    meta->TotalBoostBarProgress += isFull ? missing : gain;
    if (isFull) meta->BoostEndTime = TimeService::Instance().CurrentTimeInSeconds() + mode->Duration;
  }
  // Turns points back into items. A cut gain may not divide evenly, and the rest is dropped: 100
  // points at multiplier 3 add 33 items.
  meta->CollectedItemCount += gain / multiplier;
  if (isOnline) meta->LastSyncedProgress = total + gain;
  Store(meta);
}
void ItemHuntEventService::OnBoostModeStarted() {
  GameAnalytics::SendItemHuntBoostModeActivated(Summary());
  _wasBoostActivated = true;
  // Offline no dialog is registered and the lesson stays unmarked, so it is still due when a later
  // mode starts.
  if (!NetworkUtils::IsThereConnection()) return;
  const bool isLesson = CurrentMeta()->IsWaitingForBoostModeTutorial;
  if (isLesson || BoostModes()->ShouldShow(BoostPlace().ActivationCount)) ItemHuntFlow::RegisterBoostMode(isLesson);
  MarkAsShown(&ItemHuntMetaEntity::IsWaitingForBoostModeTutorial);
}
void ItemHuntEventService::OnLevelEnd() {
  // Must come first, as the next line reads _state. The time may have run out during the level.
  Refresh();
  if (_state == WaitingForClaim && NetworkUtils::IsThereConnection()) ItemHuntFlow::RegisterResult();
}

const ItemHuntBoostModes* ItemHuntEventService::BoostModes() const {
  const auto* event = CurrentEventData();
  return event && event->BoostModes ? &*event->BoostModes : nullptr;
}
int64_t ItemHuntEventService::BoostModeRemainingTime() const {
  const Meta meta = CurrentMeta();
  return meta ? std::max<int64_t>(meta->BoostEndTime - TimeService::Instance().CurrentTimeInSeconds(), 0) : 0;
}
// A mode ends with the event at the latest, even if its own time would run longer.
bool ItemHuntEventService::IsBoostModeActive() const {
  return BoostModes() && BoostModeRemainingTime() > 0 && RemainingTime() > 0;
}
ItemHuntBoostModes::Place ItemHuntEventService::BoostPlace(bool isLastSeen) const {
  const Meta meta = CurrentMeta();
  if (!BoostModes() || !meta) return {};
  return PlaceOf(*meta, isLastSeen ? meta->LastSeenNonBoostedProgress : meta->TotalBoostBarProgress,
                 IsBoostModeActive() ? std::optional(BoostModeRemainingTime()) : std::nullopt);
}
// If modes come at random, each player has his own, and always the same ones.
ItemHuntBoostModes::Place ItemHuntEventService::PlaceOf(const ItemHuntMetaEntity& meta, int points,
                                                        std::optional<int64_t> running) const {
  // The sum is unsigned because it may exceed 32 bits: it then wraps around, where a signed sum
  // would be undefined. Callers must have checked that BoostModes() is not null.
  return BoostModes()->PlaceOf(points, running, int(uint32_t(meta.Id) + uint32_t(UserService::Instance().UserId())));
}
std::optional<ItemHuntEventService::BoostMode> ItemHuntEventService::CurrentBoostMode() const {
  const int index = BoostPlace().Index;
  return index == -1 ? std::nullopt : std::optional(BoostModes()->All().at(size_t(index)));
}
bool ItemHuntEventService::WasBoostedOnLevelStart() const {
  const auto& level = GameplayCacheService::Instance();
  return level.ItemHuntIsBoostModeActive && CurrentEvent() && level.ItemHuntEventId == CurrentEvent()->Id;
}
// A boosted level does not fill the bar. So its points are still those that have started the mode, even if the mode's
// time has run out.
int ItemHuntEventService::CurrentMultiplier() const {
  const Meta meta = CurrentMeta();
  if (!WasBoostedOnLevelStart() || !BoostModes() || !meta) return 1;
  // Passes 0 as the time left, not nullopt, so that the mode is still looked up as a running one.
  // An index of -1 means no mode, and the points count once.
  const int index = PlaceOf(*meta, meta->TotalBoostBarProgress, 0).Index;
  return index == -1 ? 1 : BoostModes()->All().at(size_t(index)).Multiplier;
}

bool ItemHuntEventService::ShouldShowTutorial() {
  return State() == WaitingForTutorial && NetworkUtils::IsThereConnection();
}
bool ItemHuntEventService::ShouldShowGameplayTutorial() const {
  // Playing implies a record, so it can be read without a check.
  return IsPlaying() && CurrentMeta()->IsWaitingForGameplayTutorial;
}
}  // namespace game
