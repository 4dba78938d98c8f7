#include "database/dao/events/EventDaos.h"

namespace game {
const TableOf<MergeEventEntity> MergeEventEntity::Table{"", [] {
  auto columns = EventColumns<MergeEventEntity>();
  columns.emplace_back("dlc_key", &MergeEventEntity::DlcKey, "TEXT DEFAULT NULL");
  return columns;
}()};
}  // namespace game
