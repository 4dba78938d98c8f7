#include "engine/desk/DeskPaymentWindow.h"

#include <charconv>

#include "engine/Engine.h"
#include "engine/desk/Desk.h"
#include "engine/web/WebClient.h"

namespace engine {
void DeskPaymentWindow::FetchProducts(std::vector<std::string> ids, Callback<const std::vector<Product>&> onFetched) {
  std::vector<Product> products;
  if (!_account.Token.empty())
    for (std::string& id : ids)
      if (const double price = std::atof(Desk::Instance().PriceOf(id).c_str()); price > 0)
        products.push_back({std::move(id), "USD", int64_t(price * 1'000'000 + 0.5)});
  Engine::Instance().PostToMain([products = std::move(products), onFetched] { onFetched(products); });
}

void DeskPaymentWindow::Pay(const Order& order, Callback<const Payment&> onPaid) {
  enum { Paid, Refused, Silence };
  const auto settle = [this, order, onPaid](int answer) {
    if (answer == Paid) return Settle(order, onPaid);
    if (answer == Silence) return;
    if (answer == Refused) return onPaid({.Says = Outcome::Refused, .Error = "Card refused"});
    onPaid({.Says = Outcome::Cancelled, .Error = "User cancelled"});
  };
  SystemSheet::Instance().Ask("This is the desk's own payment page, and nobody pays.\n\n" + order.Product + "\n" +
                                  Desk::Instance().PriceOf(order.Product) + " $",
                              {"Pay", "Card refused", "Close without a word", "Cancel"}, {this, settle});
}
// The service tells the game server of the payment, and answers with its own number for the order.
void DeskPaymentWindow::Settle(const Order& order, const Callback<const Payment&>& onPaid) {
  WebRequest request;
  request.Url = _account.Address + "pay/" + order.Transaction;
  const auto hear = [onPaid](const WebResult& result) {
    Payment payment{.Says = Outcome::Refused, .Error = result.Error};
    const std::string& number = result.Body;
    std::from_chars(number.data(), number.data() + number.size(), payment.OrderId);
    if (result.IsGood() && payment.OrderId > 0) {
      payment.Says = Outcome::Paid;
      payment.TransactionId = "DESK." + number;
    }
    onPaid(payment);
  };
  WebClient::Instance().Send(std::move(request), {this, hear});
}
}  // namespace engine
