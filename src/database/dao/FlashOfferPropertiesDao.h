#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace game {
// When the next flash offer may come.
class FlashOfferPropertiesDao final : public InUserData<FlashOfferPropertiesDao, KeyValueDao> {
 public:
  FlashOfferPropertiesDao() : InDataScope("flash_offer_properties") {}

  // Levels that were lost since the last offer.
  const Property<int> CooldownTimeFailCount{this, "cooldown_time_fail_count"};
  const Property<int> CooldownSpaceFailCount{this, "cooldown_space_fail_count"};
  // The server's seconds.
  const Property<int64_t> LastEgoOfferSeenTime{this, "last_ego_offer_seen_time"};
  const Property<int64_t> LastLifeRefillOfferSeenTime{this, "last_life_refill_offer_seen_time"};
};
}  // namespace game
