#pragma once
#include "foundation/Namespace.h"

namespace game {
class SingleOffer;

// Where the player has seen an offer. The numbers are those of the statistics.
enum class OfferShownPlace { Popup = 0, Display = 1, EgoBanner = 2, ShopDialog = 4, LivesBanner = 5, RetryBanner = 6 };

namespace GameAnalytics {
void SendSingleOfferShownData(const SingleOffer& offer, OfferShownPlace place);
}
}  // namespace game
