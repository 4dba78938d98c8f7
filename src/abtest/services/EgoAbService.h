#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "player/Prices.h"

namespace game {
// What it costs to go on in a lost level.
class EgoAbService final : public Service<EgoAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _offers = {}; }
  // Coins for the first, the second ... offer in a level; the last one holds for the rest. Never empty.
  const std::vector<int>& EgoCosts() const { return _offers.Costs; }
  // Whether more time makes more room dearer as well, and the other way round.
  bool TimeSpaceCostInteraction() const { return _offers.RaiseEachOther; }

 private:
  struct Offers {
    std::vector<int> Costs{Prices::GoOn.begin(), Prices::GoOn.end()};
    bool RaiseEachOther = true;
  };
  Offers _offers;
};
}  // namespace game
