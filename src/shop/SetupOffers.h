#pragma once

namespace game {
// Sets up the services of all offers.
void SetupOffers();
}  // namespace game
