/*
 * Keeps the open web orders as one JSON text in a user property. Keep and Drop read the whole list
 * through All, change it and store it again through Write; no copy is held in between. Write and
 * All have to use the same field names.
 */
#include "shop/webstore/WebOrders.h"

#include <algorithm>

#include "analytics/Payload.h"
#include "database/UserProperty.h"
#include "foundation/data/ServerJson.h"
#include "shop/claim/PurchaseClaimOperationsService.h"

namespace game {
static constexpr UserProperty<std::string> Noted{"web_orders"};

static bool Write(const std::vector<WebOrder>& orders) {
  std::vector<Payload> list;
  for (const WebOrder& order : orders)
    list.push_back(Payload()
                       .Add("transaction", order.TransactionId)
                       .Add("product", order.ProductId)
                       .Add("goods", order.Goods)
                       .Add("bonus", order.BonusCoins)
                       .Add("provider_order", order.ProviderOrderId)
                       .Add("provider_transaction", order.ProviderTransactionId)
                       .Add("is_asked", order.IsAsked));
  return UserPropertiesDao::Instance().Write([&] { Noted.Set(Payload().Add("orders", list).Text()); });
}

std::vector<WebOrder> WebOrders::All() {
  std::vector<WebOrder> orders;
  // Before the first order the property is empty, and an empty object is parsed in its place.
  for (const ServerJson& order : ServerJson::Parse(Noted().empty() ? "{}" : Noted())["orders"].Elements()) {
    const std::string product = order["product"].Text();
    // Orders of an earlier version have no goods of their own.
    const std::string goods =
        order["goods"].IsMissing() ? PurchaseClaimOperationsService::EarlierNoteOf(product) : order["goods"].Text();
    orders.push_back({order["transaction"].Text(), product, goods, order["bonus"].Integer(),
                      order["provider_order"].Long(), order["provider_transaction"].Text(), order["is_asked"].Flag()});
  }
  return orders;
}
bool WebOrders::Keep(const WebOrder& order) {
  auto orders = All();
  // Taking out the earlier state first means that an update at 20 orders leaves 19 and pushes no
  // other out. The updated order moves to the end of the list.
  std::erase_if(orders, [&](const WebOrder& each) { return each.TransactionId == order.TransactionId; });
  // Payment windows that were closed without a result leave their orders behind, so the oldest unpaid one goes.
  constexpr size_t most = 20;
  // New orders are added at the end, so the first unpaid one found is the oldest. If all are paid,
  // none is removed and the list grows beyond the limit.
  if (const auto unpaid = std::ranges::find_if_not(orders, &WebOrder::IsPaid);
      orders.size() >= most && unpaid != orders.end())
    orders.erase(unpaid);
  orders.push_back(order);
  return Write(orders);
}
void WebOrders::Drop(const std::string& transactionId) {
  auto orders = All();
  // An unknown id causes no write.
  if (std::erase_if(orders, [&](const WebOrder& order) { return order.TransactionId == transactionId; }) > 0)
    Write(orders);
}
}  // namespace game
