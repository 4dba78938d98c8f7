#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// The window of an outside payment service, which the service's library opens over the game. All answers come in a
// later frame.
class PaymentWindow : public Single<PaymentWindow> {
 public:
  virtual ~PaymentWindow() = default;

  // Where the service is, and as whom the player pays.
  struct Account {
    std::string Address, Token;
    bool IsSandbox = false;
  };
  virtual void SignIn(Account account) = 0;

  // What the service sells, with prices in millionths. FetchProducts finds nothing if the service refuses the account.
  struct Product {
    std::string Id, Currency;
    int64_t Price = 0;
  };
  virtual void FetchProducts(std::vector<std::string> ids, Callback<const std::vector<Product>&> onFetched) = 0;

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
  virtual void Pay(const Order& order, Callback<const Payment&> onPaid) = 0;
};
}  // namespace engine
