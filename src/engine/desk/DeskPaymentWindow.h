#pragma once
#include "engine/device/PaymentWindow.h"

namespace engine {
// Nobody really pays: the player chooses how the payment ends, and in a headless game `SystemSheet::Next` does.
class DeskPaymentWindow final : public PaymentWindow, public Life {
 public:
  void SignIn(Account account) override { _account = std::move(account); }
  void FetchProducts(std::vector<std::string> ids, Callback<const std::vector<Product>&> onFetched) override;
  void Pay(const Order& order, Callback<const Payment&> onPaid) override;

 private:
  void Settle(const Order& order, const Callback<const Payment&>& onPaid);
  Account _account;
};
}  // namespace engine
