#pragma once
#include <string>

#include "mainscene/displays/IPrioritizableDisplayService.h"

namespace game {
class IEventService;

// The tile of a live event. The event's source file lists it:
//   static const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::DuckRace, ...}.Listing()};
struct EventTile {
  DisplayType Type;
  int EventType;
  const char* Template;        // below UI/MainScene/MenuDisplay/Displays
  const char* LockedTemplate;  // below UI/MainScene/MenuDisplay/LockedDisplays; null if it is never locked
  const char* Name;            // the term of the event's name

  HomeDisplay Listing() const;
  // Makes the tile and hands it to MenuDisplayService: the grey one, which names the level, while it is locked.
  void Build(int order, int unlockLevel, bool isLocked) const;
};

// Makes the tile of a live event. If the player has never seen the event, the tile appears only once the server has
// heard that he is about to see it.
class DefaultEventDisplayService : public IPrioritizableDisplayService {
 public:
  explicit DefaultEventDisplayService(const EventTile& tile);

  void InitializeDisplay(int order) override;
  void TryInitializeDisplayFirstTime(int order) final;
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override;

 private:
  IEventService& Event() const;
  void TryAgainLater();

  const EventTile _tile;
  bool _isWaitingForCommand = false, _hasAskedForSync = false;
  Subscription _eventChanged;
};
}  // namespace game
