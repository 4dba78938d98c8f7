#pragma once
#include "database/BaseEventDao.h"

namespace game {
// Base of tables that hold what the player has reached in events of one type: one row for each event, with its id. Only
// the event's service writes it.
template <class E>
class MetaDao : public DefaultCachedDao<E> {
 public:
  using typename DefaultCachedDao<E>::Row;

  // The row of the newest event that the player has joined, or null.
  Row GetLatestJoinedEntry() { return this->SelectFirst("ORDER BY id DESC LIMIT 1"); }
  Row GetMetaEntity(int eventId) { return this->FindByPrimaryKey(eventId); }
  // Also deletes what other tables hold of the event.
  virtual void RemoveEntry(int eventId) { this->DeleteByPrimaryKey(eventId); }
};
}  // namespace game
