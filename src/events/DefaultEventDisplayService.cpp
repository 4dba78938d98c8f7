/*
 * Builds the home screen tiles of live events and holds back a first appearance until a command
 * has succeeded. TryInitializeDisplayFirstTime sends that command, and its success leads to
 * InitializeDisplay; a demand for a sync or a failure leads back through MenuDisplayService, at
 * once or after a pause. Two flags carry the state between these callbacks: one bars a second
 * command, the other remembers that a sync was asked for.
 */
#include "events/DefaultEventDisplayService.h"

#include "backend/GameBackendService.h"
#include "events/EventLog.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "events/ShownEventCommandHelper.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/PassiveDisplay.h"

namespace game {
// The lambda holds a copy of the tile, because it runs later, when a temporary EventTile is long
// gone.
HomeDisplay EventTile::Listing() const {
  return {Type, [tile = *this] { return std::make_unique<DefaultEventDisplayService>(tile); }};
}
void EventTile::Build(int order, int unlockLevel, bool isLocked) const {
  auto& displays = MenuDisplayService::Instance();
  const std::string folder = "UI/MainScene/MenuDisplay/";
  if (isLocked) {
    auto& display =
        Instantiate<PassiveDisplay>(folder + "LockedDisplays/" + LockedTemplate, &displays.DisplayContainer());
    displays.AddDisplay(Type, display);
    display.Initialize(order, unlockLevel, FastLocalize::Get(Name));
  } else {
    auto& display = Instantiate<DisplayBase>(folder + "Displays/" + Template, &displays.DisplayContainer());
    displays.AddDisplay(Type, display);
    display.Initialize(order);
  }
}

// The event must be registered before this runs, since Event() asserts that it finds it.
DefaultEventDisplayService::DefaultEventDisplayService(const EventTile& tile) : _tile(tile) {
  _eventChanged =
      Event().OnCurrentEventChanged.Subscribe({this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
}
IEventService& DefaultEventDisplayService::Event() const {
  auto* event = GameEventCallbackService::Instance().FindEvent(_tile.EventType);
  Assert(event, "an event has a tile and is not set up");
  return *event;
}

bool DefaultEventDisplayService::IsOpenAndAvailable() {
  return Event().IsOpenAndAvailable();
}
bool DefaultEventDisplayService::IsReadyToOpenFirstTime() {
  return Event().IsReadyToOpenFirstTime();
}
// While a command or the pause after it is pending, the tile blocks others whatever the event
// says.
bool DefaultEventDisplayService::CanBlockOthersInSamePlace() {
  return _isWaitingForCommand || Event().CanBlockOthersInSamePlace();
}

void DefaultEventDisplayService::InitializeDisplay(int order) {
  Event().TryChangeCurrentEventIndicatorStateToShown();
  EventLog::Display(_tile.EventType);
  const bool isLocked = !Event().IsLevelRequirementHasPassed();
  if (!isLocked || Event().ShouldShowLockedDisplay()) _tile.Build(order, Event().UnlockLevel(), isLocked);
}

void DefaultEventDisplayService::TryInitializeDisplayFirstTime(int order) {
  const int eventId = Event().CurrentEventId();
  if (eventId == 0) return LogManager::LogError(LogTag::Display, "Display with null event tried to initialize.");
  // Sets the flag and reads its old value in one step, so a repeated call sends nothing.
  if (std::exchange(_isWaitingForCommand, true)) return;
  const Callback<> onSuccess{this, [this, order] {
    _isWaitingForCommand = _hasAskedForSync = false;
    // The tile may have been built while the command was under way, and must not be added twice.
    if (!MenuDisplayService::Instance().FindDisplay(_tile.Type)) InitializeDisplay(order);
  }};
  // The first demand clears the waiting flag before the sync, so that a new attempt can send
  // again. A second demand without a success in between takes the pause instead, which keeps sync
  // and command from chasing each other.
  const Callback<> onNeedSync{this, [this] {
    if (std::exchange(_hasAskedForSync, true)) return TryAgainLater();
    _isWaitingForCommand = false;
    MenuDisplayService::Instance().TryGetLastShownEvents();
  }};
  ShownEventCommandHelper::SendSetLastShownEvent(_tile.EventType, eventId, onSuccess, onNeedSync,
                                                 {this, [this] { TryAgainLater(); }});
}
// Waits, so that a server that refuses at once is not asked without pause. Offline, the next change of an event tries
// again.
void DefaultEventDisplayService::TryAgainLater() {
  constexpr float pause = 10;
  // Until this runs, the waiting flag stays set and holds back new commands.
  const Callback<> tryAgain{this, [this] {
    _isWaitingForCommand = _hasAskedForSync = false;
    if (GameBackendService::IsThereServer()) MenuDisplayService::Instance().InitializeDisplays();
  }};
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndInvoke(tryAgain, pause));
}
}  // namespace game
