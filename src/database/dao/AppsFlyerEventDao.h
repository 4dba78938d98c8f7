#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
struct AppsFlyerEventEntity {
  std::optional<int> Id{};  // the event's number, too
  std::string EventName{};
  std::string Data{};     // its parameters, a JSON object of texts
  bool IsS2S = false;     // our server passes it on; others wait for the end of a level
  int64_t EventTime = 0;  // the server's milliseconds
  bool IsCustomDataEvent = false;
  static const TableOf<AppsFlyerEventEntity> Table;
};

// Attribution events that have not been delivered yet.
class AppsFlyerEventDao final : public InGeneralData<AppsFlyerEventDao, AutoIncrementDao<AppsFlyerEventEntity>> {
 public:
  void TryDeleteByIds(const std::vector<int>& ids);

 private:
  // Those for our server never go on a device that has no advertising id.
  void Opened() override { DeleteAllButNewest(1000); }
};
}  // namespace game
