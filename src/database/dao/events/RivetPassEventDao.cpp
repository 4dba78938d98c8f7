#include "database/dao/events/RivetPassEventDao.h"

namespace game {
using E = RivetPassEventEntity;
const TableOf<E> E::Table{"rivet_pass_event",
                          {{"id", &E::Id, GivenKey},
                           {"start_time", &E::StartTime},
                           {"finish_time", &E::FinishTime},
                           {"event_data", &E::Data, "TEXT NOT NULL"},
                           {"pass_version", &E::Version},
                           {"seen_state", &E::SeenState}}};

RivetPassEventDao::Row RivetPassEventDao::GetActiveEntry() {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  return SelectFirst("WHERE id<>0 AND start_time<? AND finish_time>? ORDER BY finish_time DESC", {now, now});
}
void RivetPassEventDao::UpdatePassData(int passId, std::string json) {
  const Row pass = FindByPrimaryKey(passId);
  if (!pass) return;
  pass->Data = StoredJson(std::move(json));
  UpdateEntity(pass);
}
}  // namespace game
