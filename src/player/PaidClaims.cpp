#include "player/PaidClaims.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
PaidClaims::PaidClaims(std::string_view event, int eventId) : _key(fmt::format("paid_{}_{}", event, eventId)) {}

void PaidClaims::Keep(int64_t claims) const {
  UserPropertiesDao::Instance().SetValue(_key, claims);
}
int64_t PaidClaims::Kept() const {
  return UserPropertiesDao::Instance().GetValue<int64_t>(_key, 0);
}
}  // namespace game
