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

  // The row that is active now, or null. If there are several, the one that ends last. An event without an id, which an
  // earlier version may have stored, hides no other.
  Row GetActiveEntry() {
    return Base::SelectFirst("WHERE start_time<=? AND finish_time>? ORDER BY id=0, finish_time DESC", {Now(), Now()});
  }
  // The active rows and those that are still to come, ordered by their end.
  Rows GetAllNotFinishedEntities() { return Base::Select("WHERE finish_time>? ORDER BY finish_time", {Now()}); }
  // The row that starts first, apart from the active one and those that are over.
  Row GetNextEntry(Key activeId) {
    return Base::SelectFirst("WHERE finish_time>? AND id<>? ORDER BY start_time", {Now(), activeId});
  }
  // Makes the server's next copy count as a change, whatever its version.
  void SetEntityDirty(const Row& row) {
    row->Version = -1;
    this->UpdateEntity(row);
  }

 protected:
  static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
};
}  // namespace game
