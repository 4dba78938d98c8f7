#pragma once
#include <duckRaceOpponentsMeta.pb.h>
#include <ririDudaOpponentsMeta.pb.h>

#include "database/DaoBase.h"
#include "database/DataScopes.h"
#include "database/StoredMessage.h"

namespace game {
// Whom the server chose for a race, with how they did. Kept so that a race goes on after a restart.
template <class Message>
struct OpponentsEntity {
  int Id = 0;  // of the event
  Message Data{};
  static const TableOf<OpponentsEntity> Table;
};
using RiriDudaOpponentEntity = OpponentsEntity<pb::RiriDudaOpponentsMeta>;
using DuckRaceOpponentEntity = OpponentsEntity<pb::DuckRaceOpponentsMeta>;
template <>
const TableOf<RiriDudaOpponentEntity> RiriDudaOpponentEntity::Table;
template <>
const TableOf<DuckRaceOpponentEntity> DuckRaceOpponentEntity::Table;

class RiriDudaOpponentDao final : public InUserData<RiriDudaOpponentDao, DefaultCachedDao<RiriDudaOpponentEntity>> {};
class DuckRaceOpponentDao final : public InUserData<DuckRaceOpponentDao, DefaultCachedDao<DuckRaceOpponentEntity>> {};
}  // namespace game
