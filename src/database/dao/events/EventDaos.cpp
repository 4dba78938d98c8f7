#include "database/dao/events/EventDaos.h"

namespace game {
using E = MergeEventEntity;
const TableOf<E> E::Table{"",
                          {{"id", &E::Id, GivenKey},
                           {"start_time", &E::StartTime},
                           {"finish_time", &E::FinishTime},
                           {"version", &E::Version},
                           {"seen_state", &E::SeenState},
                           {"event_data", &E::Data},
                           {"dlc_key", &E::DlcKey, "TEXT DEFAULT NULL"}}};
}  // namespace game
