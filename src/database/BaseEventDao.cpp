#include "database/BaseEventDao.h"

namespace game {
const TableOf<BaseEventEntity> BaseEventEntity::Table{"", EventColumns<BaseEventEntity>()};

void TakeOver(DatabaseService& database, const OldEventTable& old, const std::string& table) {
  const int columns = database.GetColumnCount(old.Name);
  if (columns == 0) return;
  database.Write([&] {
    // The oldest tables have no version. Rows that the new table has already stay as they are.
    database.ExecuteUpdate(
        fmt::format("INSERT OR IGNORE INTO {} SELECT id, start_time, {}, {}, seen_state, {} FROM {} "
                    "ORDER BY id DESC LIMIT 10",
                    table, old.FinishTime, columns == 5 ? "0" : "version", old.Data, old.Name));
    database.DropTable(old.Name);
  });
}
}  // namespace game
