#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
// From a place that is not in the shop: `from` names it for statistics. Nothing happens where the pass is not for sale.
void BuyPremiumPass(const std::string& from);
}  // namespace game
