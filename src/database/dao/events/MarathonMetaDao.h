#pragma once
#include "database/MetaDao.h"

namespace game {
struct MarathonMetaEntity {
  int Id = 0;  // of the event
  int64_t StartTime = 0;
  int64_t FinishTime = 0;      // 0 until the server has sent it
  int Step = 0;                // how many steps are done
  int Progress = 0;            // keys towards the next step
  int64_t MultiplierTime = 0;  // the server's second until which keys count twice
  static const TableOf<MarathonMetaEntity> Table;
};

// The key challenge.
class MarathonMetaDao final : public InUserData<MarathonMetaDao, MetaDao<MarathonMetaEntity>> {};
}  // namespace game
