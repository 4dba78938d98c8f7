/*
 * Runs the initializer of each listed offer, guarded one by one.
 */
#include "shop/SetupOffers.h"

namespace game {
void SetupOffers() {
  for (const Offer& offer : Listed<Offer>::All()) Guarded("SetupOffers", offer.Initialize);
}
}  // namespace game
