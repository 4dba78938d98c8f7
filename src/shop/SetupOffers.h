#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/scopes/InitializeService.h"

namespace game {
// An offer, which is set up when the game starts. Each lists its service in its own source file:
//   static const Listed<Offer> Flash{{Offer::Place::Flash, InitializeService<FlashOfferService>}};
struct Offer {
  // In this order they are set up. Room between the lines lets two people work on two offers.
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
