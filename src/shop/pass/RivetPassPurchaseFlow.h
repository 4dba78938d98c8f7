#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
// Sells the premium pass outside the shop; `from` names the place for statistics. Does nothing if it is not for sale.
void BuyPremiumPass(const std::string& from);
}  // namespace game
