/*
 * Stores the lives in the inbox, one row each: AddEntity passes no id, so the counted key gets its
 * number on insertion, and GetCount asks the database anew at each call.
 */
#include "database/dao/InboxDao.h"

namespace game {
using E = InboxEntity;
const TableOf<E> E::Table{"inbox",
                          {{"id", &E::Id, CountedKey},
                           {"from", &E::From},
                           {"sourceType", &E::SourceType},
                           {"userId", &E::UserId, "LONG NOT NULL DEFAULT -1"}}};

int InboxDao::GetCount() {
  return int(SqlInteger(Database().ExecuteObjectQuery("SELECT COUNT(*) FROM inbox")));
}
void InboxDao::AddEntity(const std::string& from, InboxSourceType source, int64_t userId) {
  InsertEntity(std::make_shared<E>(std::nullopt, from, source, userId));
}
}  // namespace game
