/*
 * Extends the columns shared by all events with the download key of merge events, which defaults
 * to null.
 */
#include "database/dao/events/EventDaos.h"

namespace game {
static std::vector<Column<MergeEventEntity>> MergeEventColumns() {
  auto columns = EventColumns<MergeEventEntity>();
  columns.emplace_back("dlc_key", &MergeEventEntity::DlcKey, "TEXT DEFAULT NULL");
  return columns;
}
// The name is empty here because MergeEventDao passes "event_merge" to its constructor.
const TableOf<MergeEventEntity> MergeEventEntity::Table{"", MergeEventColumns()};
}  // namespace game
