#include "events/rewards/RewardConditions.h"

#include "player/CardPacks.h"

namespace game {
// PENDING(modes/merge): SetCanShowEnergy, whenever the event's state changes

RewardConditions::RewardConditions()
    : _packsChanged(CardPacks::Instance().Changed.Subscribe({this, [this] { Changed(); }})) {}

bool RewardConditions::CanShowPacks() const {
  return CardPacks::Instance().CanBeWon();
}
void RewardConditions::SetCanShowEnergy(bool canShowEnergy) {
  if (std::exchange(_canShowEnergy, canShowEnergy) != canShowEnergy) Changed();
}
}  // namespace game
