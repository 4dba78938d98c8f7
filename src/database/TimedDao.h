#pragma once
#include "database/DaoBase.h"
#include "player/TimeService.h"

namespace game {
// Base of tables whose rows last from StartTime to FinishTime, in the server's seconds, and have a Version that the
// server counts.
template <class E>
class TimedDao : public DefaultCachedDao<E> {
 public:
  using Base = DefaultCachedDao<E>;
  using Base::Base;
  using typename Base::Key, typename Base::Row, typename Base::Rows;

  // What goes on now; of several the one that ends last. Null where nothing does.
  Row GetActiveEntry() {
    return Base::SelectFirst("WHERE start_time<=? AND finish_time>? ORDER BY finish_time DESC", {Now(), Now()});
  }
  // Also those that are still to come, the first to end in front.
  Rows GetAllNotFinishedEntities() { return Base::Select("WHERE finish_time>? ORDER BY finish_time", {Now()}); }
  // The first to start of those that are not over, without the active one.
  Row GetNextEntry(Key activeId) {
    return Base::SelectFirst("WHERE finish_time>? AND id<>? ORDER BY start_time", {Now(), activeId});
  }
  // The server's next copy counts as a change, whatever its version.
  void SetEntityDirty(const Row& row) {
    row->Version = -1;
    this->UpdateEntity(row);
  }

 protected:
  static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
};
}  // namespace game
