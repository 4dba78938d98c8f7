/*
 * Reads a text such as "500,off" into a number of starting coins and a switch for free offers. The
 * coins go straight to the inventory; only the switch is kept here.
 */
#include "abtest/services/CoinFreeEgoEarlyAbService.h"

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
static void SetStartingCoins(std::string_view text) {
  const auto coins = ParseInt(text);
  const int level = InventoryService::Instance().CurrentLevel(), tries = UserService::Instance().TryCount();
  if (!coins || *coins < 0)
    LogManager::LogError(LogTag::EarlyAbTest, "Invalid starting coins value: {}", text);
  else if (level != 1 || tries != 0)
    LogManager::LogWarning(LogTag::EarlyAbTest, "Skipping setting starting coins for level {0} with tries {1}", level,
                           tries);
  else
    InventoryService::Instance().SetItemAmount(InventoryType::Coin, *coins);
}

void CoinFreeEgoEarlyAbService::Initialize(const std::string& data) {
  const auto parts = Split(data, ",");
  if (parts.size() == 2) SetStartingCoins(parts[0]);
  // Without exactly two parts the offers are free and no coins are set. With two parts only the
  // exact word "on" makes them free, even if the coins were refused.
  _doesFreeEgoEnabled = parts.size() != 2 || parts[1] == "on";
}
}  // namespace game
