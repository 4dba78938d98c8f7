#pragma once
#include <string>
#include <vector>

#include "backend/CommandGroup.h"
#include "database/BaseEventDao.h"
#include "engine/core/Event.h"

namespace game {
// One event of the server's catalogue.
struct CatalogueEvent : BaseEventEntity {
  std::string DlcKey{};  // of what must be downloaded for it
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
  // Another event of this type, another state of it, or other rewards: whoever shows it looks again.
  Event<> OnCurrentEventChanged;

  // The level of the player from which he can take part.
  virtual int UnlockLevel() const = 0;
  virtual bool IsLevelRequirementHasPassed();
  // There is something to take part in, whatever his level is.
  virtual bool IsEligible() = 0;

  // Its tile on the home screen. It may be seen now:
  virtual bool IsOpenAndAvailable() { return IsEligible(); }
  // It has never been seen, and could be from now on:
  virtual bool IsReadyToOpenFirstTime() { return false; }
  // It will want to be seen in a moment, so that no other event may take its place:
  virtual bool CanBlockOthersInSamePlace() { return false; }
  // It is the grey one, which names the level from which the event is open:
  virtual bool ShouldShowLockedDisplay() { return !IsLevelRequirementHasPassed(); }

  // Its lesson on the home screen is due.
  virtual bool ShouldShowTutorial();
  virtual void SetTutorialAsShown();

  // Adds what it wants to ask the server when the player comes back to the game.
  virtual void AddFocusInCommands(CommandList&) {}

  // The rest is for events that the server starts and ends. CatalogueEventServiceBase does all of it.
  virtual IEventDao* GetEventDao() { return nullptr; }
  // What the server's new catalogue says of this type of event: never empty.
  virtual void OnEventListReceived(const std::vector<CatalogueEvent>&) {}
  // 0 without one.
  virtual int CurrentEventId() { return 0; }
  // The player can do something in the current one, and it began at that second or later.
  virtual bool IsEventShownAndLaterThan(int64_t) { return false; }
  virtual void SetEventIndicatorState(IndicatorState) {}
  // The player sees the current event for the first time, or has seen it on another device.
  virtual void TryChangeCurrentEventIndicatorStateToShown() {}
};
}  // namespace game
