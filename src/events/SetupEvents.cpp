#include "events/SetupEvents.h"

#include <initializer_list>

#include "foundation/scopes/InitializeService.h"

namespace game {
void SetupEvents() {
  // One row for each, with an empty line between two: InitializeService<CrownRushEventService>,
  const std::initializer_list<void (*)()> services = {
      // PENDING(events): CrownRushEventService

      // PENDING(events): MarathonEventService

      // PENDING(events): HelmetRushEventService

      // PENDING(events): DuckRaceEventService

      // PENDING(events): TeamChestEventService

      // PENDING(events): JetpackRideEventService

      // PENDING(events): SpaceTripEventService

      // PENDING(events): RivetPassEventService

      // PENDING(events): RiriDudaEventService

      // PENDING(events): TeamBattleEventService

      // PENDING(events): MissionCenterEventService

      // PENDING(events): TreasureCaveEventService

      // PENDING(events): MergeEventService

      // PENDING(events): ItemHuntEventService
  };
  for (const auto initialize : services) Guarded("SetupEvents", initialize);
}
}  // namespace game
