#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// The window of an outside payment service, which the service's library opens over the game. On a desktop nobody really
// pays: the player chooses how the payment ends, and in a headless game `SystemSheet::Next` does.
class PaymentWindow : public Single<PaymentWindow>, public Life {
 public:
  // Where the service is, and as whom the player pays.
  struct Account {
    std::string Address, Token;
    bool IsSandbox = false;
  };
  void SignIn(Account account) { _account = std::move(account); }

  // What the service sells, with prices in millionths. FetchProducts finds nothing if the service refuses the account.
  struct Product {
    std::string Id, Currency;
    int64_t Price = 0;
  };
  void FetchProducts(std::vector<std::string> ids, Callback<const std::vector<Product>&> onFetched);

  // An order that the game server has made. `Payload` is for the seller's own records.
  struct Order {
    std::string Product, Transaction, Payload;
  };
  enum class Outcome { Paid, Cancelled, Refused };
  struct Payment {
    Outcome Says = Outcome::Cancelled;
    int64_t OrderId = 0;  // given by the service, like TransactionId
    std::string TransactionId = {};
    std::string Error = {};
  };
  // `onPaid` may never be called: the window can close without a word.
  void Pay(const Order& order, Callback<const Payment&> onPaid);

 private:
  void Settle(const Order& order, const Callback<const Payment&>& onPaid);
  Account _account;
};
}  // namespace engine
