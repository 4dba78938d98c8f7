#include "foundation/rewards/EgoCountService.h"

#include <algorithm>

namespace game {
void EgoCountService::Change(int& count, int by, const Event<>& event) {
  constexpr float earliestOffer = 7;
  const float playTime = earliestOffer;  // PENDING(gameplay): the elapsed play time of GameTimerService
  if (!ScopeManager::Instance().IsScopeActive(ServiceScopeType::GameplayScope) || playTime < earliestOffer) return;
  count = std::max(count + by, 0);
  event();
}
}  // namespace game
