/*
 * Takes the fee for founding a team and remembers it in a stored flag, which Settle clears once
 * the outcome is known.
 */
#include "social/teams/TeamFee.h"

#include "analytics/InventoryRecords.h"
#include "database/UserProperty.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "player/Prices.h"

namespace game {
static constexpr UserProperty<bool> IsPaid{"paid_for_team"};

bool TeamFee::TryPay() {
  // A retry after a lost answer ends here, with no second charge or record.
  if (IsPaid()) return true;
  const JsonInventory before;
  bool hasPaid = false;
  UserPropertiesDao::Instance().Write([&] {
    hasPaid = InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, Prices::FoundTeam);
    // Set only if the coins were really spent, in the same Write.
    if (hasPaid) IsPaid.Set(true);
  });
  if (hasPaid) GameAnalytics::SendInventoryChangedData({"CreateTeam"}, InventoryType::Coin, -Prices::FoundTeam, before);
  return hasPaid;
}
void TeamFee::Settle(bool hasTeam) {
  if (!IsPaid()) return;
  const auto forget = [] { IsPaid.Set(false); };
  if (hasTeam) return forget();
  // The flag is cleared through the claim, together with the refund.
  ClaimService::Instance().ClaimReward({InventoryType::Coin, Prices::FoundTeam}, forget,
                                       {.Reason = ClaimReason{"CreateTeamRefund"}});
}
}  // namespace game
