#include "shop/SetupOffers.h"

#include <initializer_list>

#include "foundation/scopes/InitializeService.h"

namespace game {
void SetupOffers() {
  // One row for each, with an empty line between two: InitializeService<SingleOfferService>,
  const std::initializer_list<void (*)()> services = {
      // PENDING(shop): SingleOfferService

      // PENDING(shop): FlashOfferService

      // PENDING(shop): CoinFrenzyService

      // PENDING(shop): NoAdsOfferService
  };
  for (const auto initialize : services) Guarded("SetupOffers", initialize);
}
}  // namespace game
