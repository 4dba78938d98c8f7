#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// What the store says of a product.
struct BillingProduct {
  std::string Currency, Identifier, Price;  // "USD", "net.tarvogames.morvik.coin1", "8.99"
};
// A paid purchase. Its signature and receipt go to the game server, and never into a log, which players upload.
struct BillingPurchase {
  std::string TransactionId, ProductId, Payload, TransactionInfo, Signature;
  // The number on the player's bill; empty if the receipt has none.
  std::string OrderId() const;
};

// Speaks with the library of the phone's store, whose calls and answers are texts.
class BillingProxy final : public Life {
 public:
  BillingProxy();

  // Each of these is answered once, in a later frame.
  void InitializeBilling(const std::string& publicKey);
  void QueryInventory(const std::vector<std::string>& productIds);
  void StartPurchase(const std::string& productId, const std::string& payload);
  // Answered only if something is paid and not consumed.
  void RetryPurchases();
  // Closes the purchase, so that the store can sell the product again. Not answered.
  void ConsumePurchase(const std::string& transactionId);

  Event<bool, const std::string&> OnInitializeResult;  // with the reason of a failure
  // If the flag is false, the store has told nothing.
  Event<bool, const std::vector<BillingProduct>&> OnQueryInventoryResult;
  Event<const std::vector<BillingPurchase>&, bool> OnPurchaseSuccess;  // true if they are delivered again
  enum class ErrorCode { UnknownError, UserCancelled, BillingNotAvailable, PurchasePending };
  struct Failure {
    ErrorCode Code;
    std::string Message, ProductId;
    bool IsRetry;
  };
  Event<const Failure&> OnPurchaseFail;

 private:
  void Hear(std::string_view method, const std::string& text);
  void HearInventory(const std::string& text);
  void HearPurchases(std::string_view text);
  Subscription _answered;
};
}  // namespace game
