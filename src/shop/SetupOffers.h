#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/scopes/InitializeService.h"

namespace game {
// An offer whose service is set up when the game starts. Each offer lists itself in its own source file:
//   static const Listed<Offer> Flash{{Offer::Place::Flash, InitializeService<FlashOfferService>}};
struct Offer {
  // Offers are set up in this order. The blank lines avoid merge conflicts when two people add one.
  enum class Place {
    Single,

    Flash,

    CoinFrenzy,

    NoAds,
  };
  Place At;
  void (*Initialize)();
};
void SetupOffers();
}  // namespace game
