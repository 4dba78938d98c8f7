#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// An order in the web store.
struct WebOrder {
  std::string TransactionId = {};  // the game server's number of it
  std::string ProductId = {};
  // What the player was promised (PurchaseClaimOperationsService::NoteOf), empty if another device has made the order;
  // and the coins on top.
  std::string Goods = {};
  int BonusCoins = 0;
  // The payment service's own numbers, once it is paid.
  int64_t ProviderOrderId = 0;
  std::string ProviderTransactionId = {};
  bool IsAsked = false;  // this device has asked for its goods, and may have missed the answer
  bool IsPaid() const { return ProviderOrderId > 0; }
};

// Orders of the player whose goods he does not have yet. They are noted before he pays, because the server counts an
// order as granted when it answers, and that answer may get lost.
class WebOrders {
 public:
  static std::vector<WebOrder> All();
  // Adds an order, or replaces it with its newer state. False if it cannot be stored.
  static bool Keep(const WebOrder& order);
  static void Drop(const std::string& transactionId);
};
}  // namespace game
