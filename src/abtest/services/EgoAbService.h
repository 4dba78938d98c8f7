#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "player/Prices.h"

namespace game {
struct EgoPrices {
  std::vector<int> Costs{Prices::GoOn.begin(), Prices::GoOn.end()};  // never empty
  bool RaiseEachOther = true;
};
// What it costs to go on in a lost level.
class EgoAbService final : public Service<EgoAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _prices = {}; }
  const EgoPrices& Prices() const { return _prices; }
  // Coins for the first, the second ... offer in a level; the last one holds for the rest. Never empty.
  const std::vector<int>& EgoCosts() const { return _prices.Costs; }
  // Whether buying time also raises the price of room in the tray, and the other way round.
  bool TimeSpaceCostInteraction() const { return _prices.RaiseEachOther; }

 private:
  EgoPrices _prices;
};
}  // namespace game
