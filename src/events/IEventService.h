#pragma once
#include <string>
#include <vector>

#include "backend/CommandGroup.h"
#include "database/BaseEventDao.h"
#include "engine/core/Event.h"

namespace game {
// One event of the server's catalogue.
struct CatalogueEvent : BaseEventEntity {
  std::string DlcKey{};  // the download that it needs
};

// What the game asks of a live event, beside the news that all listeners hear (player/GameLogicCallbackService.h).
// Events derive from EventServiceBase or CatalogueEventServiceBase and override what differs.
class IEventService {
 public:
  IEventService() = default;
  IEventService(const IEventService&) = delete;
  IEventService& operator=(const IEventService&) = delete;
  virtual ~IEventService();

  virtual int GetEventType() const = 0;
  // Raised when there is another current event, or when its state or rewards have changed: whoever shows the event
  // updates.
  Event<> OnCurrentEventChanged;

  // The level of the player from which he can take part.
  virtual int UnlockLevel() const = 0;
  virtual bool IsLevelRequirementHasPassed();
  // Whether there is an event to take part in, whatever the player's level is.
  virtual bool IsEligible() = 0;

  // Whether the event's tile may be on the home screen now.
  virtual bool IsOpenAndAvailable() { return IsEligible(); }
  // Whether the event has never been seen, and its tile may appear for the first time now.
  virtual bool IsReadyToOpenFirstTime() { return false; }
  // Whether the tile will appear in a moment, so that no other event may take its place.
  virtual bool CanBlockOthersInSamePlace() { return false; }
  // Whether a grey tile stands there instead, which names the level from which the event is open.
  virtual bool ShouldShowLockedDisplay() { return !IsLevelRequirementHasPassed(); }

  // Whether its lesson on the home screen is due.
  virtual bool ShouldShowTutorial();
  virtual void SetTutorialAsShown();

  // Adds the commands that the event sends when the player comes back to the game.
  virtual void AddFocusInCommands(CommandList&) {}

  // The rest is for events that the server starts and ends. CatalogueEventServiceBase does all of it.
  virtual IEventDao* GetEventDao() { return nullptr; }
  // What the server's new catalogue says of this type of event: never empty.
  virtual void OnEventListReceived(const std::vector<CatalogueEvent>&) {}
  // 0 without a current event.
  virtual int CurrentEventId() { return 0; }
  // Whether the player has seen the current event and can do something in it, and it began at that time (in seconds) or
  // later.
  virtual bool IsEventShownAndLaterThan(int64_t) { return false; }
  virtual void SetEventIndicatorState(IndicatorState) {}
  // Called when the player sees the current event for the first time, or has seen it on another device.
  virtual void TryChangeCurrentEventIndicatorStateToShown() {}
};
}  // namespace game
