#include "database/dao/events/OpponentDaos.h"

namespace game {
template <>
const TableOf<RiriDudaOpponentEntity> RiriDudaOpponentEntity::Table{
    "star_race_opponent", {{"id", &RiriDudaOpponentEntity::Id, GivenKey}, {"data", &RiriDudaOpponentEntity::Data}}};
template <>
const TableOf<DuckRaceOpponentEntity> DuckRaceOpponentEntity::Table{
    "duck_race_event_opponent",
    {{"id", &DuckRaceOpponentEntity::Id, GivenKey}, {"data", &DuckRaceOpponentEntity::Data}}};
}  // namespace game
