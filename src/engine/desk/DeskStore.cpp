#include "engine/desk/DeskStore.h"

#include <algorithm>
#include <sstream>

#include "engine/core/Guid.h"
#include "engine/desk/Desk.h"
#include "engine/files/Files.h"

namespace engine {
std::vector<DeskStore::Sale> DeskStore::Read() const {
  std::vector<Sale> sales;
  std::istringstream lines(ReadFile(_file).value_or(""));
  for (std::string line; std::getline(lines, line);) {
    const auto parts = Decode(line);
    if (parts.size() == 4) sales.push_back({parts[0], parts[1], parts[2], parts[3] == "paid"});
  }
  return sales;
}
void DeskStore::Write(const std::vector<Sale>& sales) const {
  std::string lines;
  for (const Sale& sale : sales)
    lines += Encode({sale.Transaction, sale.Product, sale.Payload, sale.IsPaid ? "paid" : "pending"}) + "\n";
  WriteFile(_file, lines);
}
std::vector<std::string> DeskStore::Held() const {
  std::vector<std::string> products;
  for (const Sale& sale : Read())
    if (sale.IsPaid) products.push_back(sale.Product);
  return products;
}

void DeskStore::Call(std::string_view method, const std::string& text) {
  constexpr double shortly = 0.1;
  const auto start = [this](Routine routine) { Routines::Instance().Start(std::move(routine), {this, {}}); };
  if (method == "initializeBilling") {
    _hasKey = !text.empty();
    start(Answer("NativeCallInitializeResult", Encode({"True", ""}), shortly));
  } else if (method == "queryInventory") {
    start(Answer("NativeCallQueryInventoryResult", InventoryOf(text), shortly));
  } else if (method == "startPurchase") {
    const auto parts = Decode(text);
    start(Sell(parts.front(), parts.size() > 1 ? parts[1] : ""));
  } else if (method == "consumePurchase") {
    auto sales = Read();
    std::erase_if(sales, [&](const Sale& sale) { return sale.Transaction == text; });
    Write(sales);
  } else if (method == "retryPurchases") {
    start(Deliver());
  }
}
Routine DeskStore::Answer(std::string method, std::string text, double seconds) {
  co_await Seconds(seconds);
  Answered(method, text);
}

std::string DeskStore::PriceOf(const std::string& product) const {
  return _isOpen ? Desk::Instance().PriceOf(product) : "";
}
std::string DeskStore::InventoryOf(const std::string& products) const {
  std::vector<std::string> answer{_isOpen ? "True" : "False"};
  for (const std::string& product : Decode(products)) {
    const std::string price = PriceOf(product);
    if (!price.empty()) answer.insert(answer.end(), {"p", "USD", product, price});
  }
  return Encode(answer);
}

// Asks the player how his purchase goes. A headless game, or one without a key, takes the next `Reaction`.
Routine DeskStore::Ask(std::string product, std::shared_ptr<std::optional<Reaction>> said) {
  if (_isHeadless || !_hasKey) {
    *said = _next.empty() ? Reaction() : _next.front();
    if (!_next.empty()) _next.pop_front();
    co_await Seconds((*said)->Seconds);
    co_return;
  }
  constexpr Outcome outcomes[] = {Outcome::Sold, Outcome::Refused, Outcome::Pending, Outcome::Cancelled};
  SystemSheet::Instance().Ask(
      "This is the desk's own store, and nobody pays.\n\n" + product + "\n" + PriceOf(product) + " $",
      {"Buy", "Card refused", "Pay later", "Cancel"},
      {this, [said](int answer) { *said = Reaction{.Says = outcomes[answer]}; }});
  co_await Until([said] { return said->has_value(); });
}

Routine DeskStore::Sell(std::string product, std::string payload) {
  const auto fail = [this, product](int code, const std::string& message) {
    Answered("NativeCallPurchaseFail", Encode({std::to_string(code), message, product, "False"}));
  };
  auto sales = Read();
  if (PriceOf(product).empty() || std::ranges::count(sales, product, &Sale::Product)) {
    co_await NextFrame();
    fail(0, _isOpen ? "It is not sold, or held already" : "The store is closed");
    co_return;
  }
  const auto said = std::make_shared<std::optional<Reaction>>();
  co_await Ask(product, said);
  const Reaction reaction = said->value();
  if (reaction.Says == Outcome::Cancelled) co_return fail(1, "The player has cancelled");
  if (reaction.Says == Outcome::Refused) co_return fail(0, "The card was refused");

  const Sale sale{NewGuid(), product, payload, reaction.Says == Outcome::Sold};
  sales = Read();
  sales.push_back(sale);
  Write(sales);
  if (!sale.IsPaid) co_return fail(3, "To be paid later");
  for (int i = 0; i < reaction.Deliveries; ++i) Answered("NativeCallPurchaseSuccess", TextOf(sale) + "#False");
}

Routine DeskStore::Deliver() {
  co_await Seconds(0.1);
  auto sales = Read();
  if (sales.empty()) co_return;
  std::string all;
  for (Sale& sale : sales) {
    sale.IsPaid = true;
    all += (all.empty() ? "" : "&") + TextOf(sale);
  }
  Write(sales);
  Answered("NativeCallPurchaseSuccess", all + "#True");
}

std::string DeskStore::TextOf(const Sale& sale) {
  const std::string receipt = R"({"orderId":"DESK.)" + sale.Transaction + R"(","productId":")" + sale.Product + R"("})";
  return Encode({sale.Transaction, sale.Product, sale.Payload, receipt, "desk"});
}
}  // namespace engine
