#include "database/dao/AppsFlyerEventDao.h"

namespace game {
using E = AppsFlyerEventEntity;
const TableOf<E> E::Table{"appsflyer_evt",
                          {{"id", &E::Id, CountedKey},
                           {"event", &E::EventName},
                           {"data", &E::Data},
                           {"is_s2s", &E::IsS2S, "INTEGER NOT NULL DEFAULT 0"},
                           {"time", &E::EventTime, "INTEGER NOT NULL DEFAULT 0"},
                           {"is_custom_data_event", &E::IsCustomDataEvent, "INTEGER NOT NULL DEFAULT 0"}}};

void AppsFlyerEventDao::TryDeleteByIds(const std::vector<int>& ids) {
  Write([&] {
    for (const int id : ids) DeleteByPrimaryKey(id);
  });
}
}  // namespace game
