#pragma once
#include "analytics/events/JetpackRideRecords.h"

namespace game {
// The ride as it is now, for what GameAnalytics tells of it.
JetpackRideInfo GetJetpackRideInfo();
}  // namespace game
