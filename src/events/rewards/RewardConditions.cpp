/*
 * Turns changes of the card packs and of the energy flag into one event, Changed.
 */
#include "events/rewards/RewardConditions.h"

#include "player/CardPacks.h"

namespace game {
RewardConditions::RewardConditions()
    : _packsChanged(CardPacks::Instance().Changed.Subscribe({this, [this] { Changed(); }})) {}

bool RewardConditions::CanShowPacks() const {
  return CardPacks::Instance().CanBeWon();
}
void RewardConditions::SetCanShowEnergy(bool canShowEnergy) {
  // Setting the same value again raises nothing.
  if (std::exchange(_canShowEnergy, canShowEnergy) != canShowEnergy) Changed();
}
}  // namespace game
