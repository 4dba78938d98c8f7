#pragma once
#include <functional>
#include <memory>

#include "engine/core/Routines.h"
#include "foundation/containers/Listed.h"
#include "mainscene/displays/DisplayType.h"

namespace game {
// Makes the tile of one feature. MenuDisplayService asks it whenever something has changed, and owns it.
class IPrioritizableDisplayService : public RoutineOwner {
 public:
  // Builds the tile and hands it to MenuDisplayService::AddDisplay.
  virtual void InitializeDisplay(int order) = 0;
  // The same for something that the player has never seen, which may have to wait for the server.
  virtual void TryInitializeDisplayFirstTime(int order) { InitializeDisplay(order); }

  virtual bool IsOpenAndAvailable() = 0;
  virtual bool IsReadyToOpenFirstTime() = 0;
  // Whether the feature will be open in a moment, so that no other one may take its place.
  virtual bool CanBlockOthersInSamePlace() { return false; }
};

// A feature that can have a tile. It lists itself in its own source file, as Listed<HomeDisplay>; live events do that
// through EventTile.
struct HomeDisplay {
  DisplayType At;
  std::function<std::unique_ptr<IPrioritizableDisplayService>()> Make;
};
}  // namespace game
