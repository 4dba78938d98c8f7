#pragma once
#include "database/BaseEventDao.h"

namespace game {
// A season pass as the server defines it.
struct RivetPassEventEntity {
  int Id = 0;
  int64_t StartTime = 0, FinishTime = 0;
  StoredJson Data{""};
  int Version = 0;
  IndicatorState SeenState = IndicatorState::Shown;

  bool Equals(const RivetPassEventEntity& other) const {
    return Id == other.Id && StartTime == other.StartTime && FinishTime == other.FinishTime && Data == other.Data;
  }
  static const TableOf<RivetPassEventEntity> Table;
};

class RivetPassEventDao final : public InUserData<RivetPassEventDao, DefaultCachedDao<RivetPassEventEntity>> {
 public:
  // A pass begins one second after its start. One without an id, which an earlier version may have stored, is none.
  Row GetActiveEntry();
  void UpdatePassData(int passId, std::string json);
};
}  // namespace game
