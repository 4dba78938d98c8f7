#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
struct AppsFlyerEventEntity {
  std::optional<int> Id{};  // also the event's number
  std::string EventName{};
  std::string Data{};     // its parameters, a JSON object of texts
  bool IsS2S = false;     // goes through our server; the others wait until it knows the inventory
  int64_t EventTime = 0;  // the server's milliseconds
  bool IsCustomDataEvent = false;
  static const TableOf<AppsFlyerEventEntity> Table;
};

// Attribution events that have not been delivered yet.
class AppsFlyerEventDao final : public InGeneralData<AppsFlyerEventDao, AutoIncrementDao<AppsFlyerEventEntity>> {
 public:
  void TryDeleteByIds(const std::vector<int>& ids);

 private:
  // Limits the table, because events for our server are never sent from a device without an advertising id.
  void Opened() override { DeleteAllButNewest(1000); }
};
}  // namespace game
