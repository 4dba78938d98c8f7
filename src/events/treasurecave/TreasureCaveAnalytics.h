#pragma once
#include "analytics/events/TreasureCaveRecords.h"

namespace game {
// What statistics want to know of the current event. Ask before its state changes.
TreasureCaveInfo GetTreasureCaveInfo();
}  // namespace game
