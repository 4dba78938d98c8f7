#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
// From a place that is not in the shop: `from` names it for statistics.
void BuyPremiumPass(const std::string& from);
}  // namespace game
