#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// The window of an outside payment service, which its library lays over the game. Nobody pays in a desktop's: the
// player says how his payment goes, and headless it does what `SystemSheet::Next` has said.
class PaymentWindow : public Single<PaymentWindow>, public Life {
 public:
  // Where the service is, and as whom the player pays.
  struct Account {
    std::string Address, Token;
    bool IsSandbox = false;
  };
  void SignIn(Account account) { _account = std::move(account); }

  // What the service sells of these, with prices in millionths. None where it refuses the account.
  struct Product {
    std::string Id, Currency;
    int64_t Price = 0;
  };
  void FetchProducts(std::vector<std::string> ids, Callback<const std::vector<Product>&> onFetched);

  // An order that the game server has made. `Payload` is for the books of the one who sells.
  struct Order {
    std::string Product, Transaction, Payload;
  };
  enum class Outcome { Paid, Cancelled, Refused };
  struct Payment {
    Outcome Says = Outcome::Cancelled;
    int64_t OrderId = 0;  // the service's own numbers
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
