#pragma once
#include <duckRaceOpponentsMeta.pb.h>
#include <ririDudaOpponentsMeta.pb.h>

#include "database/DaoBase.h"
#include "database/DataScopes.h"
#include "database/StoredMessage.h"

namespace game {
// The opponents whom the server chose for a race, and how they did. They are stored so that a race goes on after a
// restart.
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

template <class Message>
class OpponentsDao : public DefaultCachedDao<OpponentsEntity<Message>> {
 public:
  // Null if none are known for the event.
  const Message* GetOpponentsMeta(int eventId) {
    const auto row = this->FindByPrimaryKey(eventId);
    return row ? &row->Data : nullptr;
  }
  void InsertOrUpdateOpponents(int eventId, const Message& opponents) {
    this->UpdateEntity(std::make_shared<OpponentsEntity<Message>>(eventId, opponents));
  }
  void ClearOpponents(int eventId) { this->DeleteByPrimaryKey(eventId); }
};
class RiriDudaOpponentDao final : public InUserData<RiriDudaOpponentDao, OpponentsDao<pb::RiriDudaOpponentsMeta>> {};
class DuckRaceOpponentDao final : public InUserData<DuckRaceOpponentDao, OpponentsDao<pb::DuckRaceOpponentsMeta>> {};
}  // namespace game
