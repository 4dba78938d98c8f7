/*
 * Lays out the table of waiting priority commands: a counted id, the type, the JSON and the later
 * added mark.
 */
#include "database/dao/PriorityCommandMetaDao.h"

namespace game {
using E = PriorityCommandMetaEntity;
const TableOf<E> E::Table{"priority_command_meta",
                          {{"id", &E::Id, CountedKey},
                           {"type", &E::Type},
                           {"data", &E::Data, "TEXT"},
                           {"is_overtaken", &E::IsOvertaken, AddedLater}}};
}  // namespace game
