/*
 * Binds the key challenge to marathon_meta. Progress counts only the keys towards the next step,
 * so it has meaning only together with step.
 */
#include "database/dao/events/MarathonMetaDao.h"

namespace game {
using E = MarathonMetaEntity;
const TableOf<E> E::Table{"marathon_meta",
                          {{"id", &E::Id, GivenKey},
                           {"start_time", &E::StartTime},
                           {"finish_time", &E::FinishTime},
                           {"step", &E::Step},
                           {"progress", &E::Progress},
                           {"multiplier_time", &E::MultiplierTime}}};
}  // namespace game
