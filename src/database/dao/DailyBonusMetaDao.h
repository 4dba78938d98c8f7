#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace game {
// How far the player is with the bonus of each day.
class DailyBonusMetaDao final : public InUserData<DailyBonusMetaDao, KeyValueDao> {
 public:
  DailyBonusMetaDao() : InDataScope("daily_bonus_meta") {}

  const Property<std::string> DailyBonusClaimTime{this, "daily_bonus_claim_time"};  // seconds
  const Property<bool> NeedSyncDailyBonus{this, "daily_bonus_sync_flag"};           // the server has yet to confirm it
  const Property<std::string> DailyBonusLastState{this, "daily_last_state"};        // the text of a state, or empty
  const Property<int> DailyBonusSeedCounter{this, "daily_last_seed_counter"};
  // How often the dialog came by itself in this cycle, and which cycle that is.
  const Property<int> DailyForceShownCount{this, "force_shown_count"};
  const Property<int> DailyBonusId{this, "daily_bonus_force_shown_data_daily_bonus_id"};
};
}  // namespace game
