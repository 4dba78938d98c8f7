#include "events/rewards/PaidClaims.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
PaidClaims::PaidClaims(std::string_view event, int eventId) : _key(fmt::format("paid_{}_{}", event, eventId)) {}

void PaidClaims::Keep(int claims) const {
  UserPropertiesDao::Instance().SetValue(_key, claims);
}
int PaidClaims::Kept() const {
  return UserPropertiesDao::Instance().GetValue<int>(_key, 0);
}
}  // namespace game
