// The web store of the stand-in server: it makes orders, and hands a paid order over once. A page stands in for the
// payment service.
#include <WebPurchase/createXsollaPurchaseOrderMessage.pb.h>
#include <WebPurchase/createXsollaPurchaseOrderResponseMessage.pb.h>
#include <WebPurchase/expireXsollaPurchaseOrderMessage.pb.h>
#include <WebPurchase/expireXsollaPurchaseOrderResponseMessage.pb.h>
#include <WebPurchase/getNonConsumedXsollaProductsResponseMessage.pb.h>
#include <WebPurchase/getXsollaLoginTokenResponseMessage.pb.h>
#include <WebPurchase/validateXsollaPurchaseMessage.pb.h>
#include <WebPurchase/validateXsollaPurchaseResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/LiveClock.h"
#include "tools/live/LivePage.h"
#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
enum { Done = 1, Pending = 2, AlreadyConsumed = 3, Canceled = 5, NotFound = 6, TokenInvalid = 7 };

struct Order {
  int64_t Player;
  pb::XsollaPurchaseData Data;  // with the payment service's number once it is paid
  bool IsCanceled = false, IsConsumed = false, IsAsked = false;
  bool IsPaid() const { return Data.xsollaorderid() > 0; }
};
struct Orders {
  std::map<std::string, Order> ByTransaction;
};
Order* Find(LiveWorld& world, const std::string& transaction) {
  auto& orders = world.Records.Of<Orders>().ByTransaction;
  const auto found = orders.find(transaction);
  return found == orders.end() ? nullptr : &found->second;
}

// Each login of a player ends the one before, also that of another phone.
std::string LoginToken(LivePlayer& player) {
  const int times = player.Said[pb::GET_XSOLLA_LOGIN_TOKEN_MSG].Times;
  return "desk-" + std::to_string(player.Id) + "-" + std::to_string(times);
}

const Listed<LivePage> Pay{{"/pay/*", [](const LiveRequest& request, LiveWorld& world) {
  Order* const order = Find(world, request.Path.substr(5));
  if (!order || order->IsCanceled) return AnswerFiles::Page{.Status = 404};
  if (!order->IsPaid()) order->Data.set_xsollaorderid(7000 + int64_t(world.Records.Of<Orders>().ByTransaction.size()));
  const std::string number = std::to_string(order->Data.xsollaorderid());
  order->Data.set_xsollatransactionid("DESK." + number);
  return AnswerFiles::Page{.Body = number};
}}};

const Listed<LiveAnswer> Login{{pb::GET_XSOLLA_LOGIN_TOKEN_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::GetXsollaLoginTokenResponseMessage answer;
  answer.set_status(Done);
  answer.set_token(LoginToken(asker));
  answer.set_expiresatmillis((int64_t(LiveClock::Now()) + 3600) * 1000);
  answer.set_issandbox(true);
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Create{{pb::CREATE_XSOLLA_PURCHASE_ORDER_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::CreateXsollaPurchaseOrderMessage>(pb::CREATE_XSOLLA_PURCHASE_ORDER_MSG);
  auto& orders = world.Records.Of<Orders>().ByTransaction;
  const std::string transaction = "order" + std::to_string(orders.size() + 1);
  Order order{.Player = asker.Id, .Data = {}};
  order.Data.set_transactionid(transaction);
  order.Data.set_productid(said.productid());
  order.Data.set_currency("USD");
  order.Data.set_amount("4.99");
  orders.emplace(transaction, order);
  pb::CreateXsollaPurchaseOrderResponseMessage answer;
  answer.set_status(Done);
  answer.set_transactionid(transaction);
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Expire{{pb::EXPIRE_XSOLLA_PURCHASE_ORDER_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::ExpireXsollaPurchaseOrderMessage>(pb::EXPIRE_XSOLLA_PURCHASE_ORDER_MSG);
  if (Order* order = Find(world, said.transactionid()); order && !order->IsPaid()) order->IsCanceled = true;
  pb::ExpireXsollaPurchaseOrderResponseMessage answer;
  answer.set_status(Done);
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Paid{{pb::GET_NON_CONSUMED_XSOLLA_PRODUCTS_MSG, [](LivePlayer& asker, LiveWorld& world) {
  pb::GetNonConsumedXsollaProductsResponseMessage answer;
  answer.set_status(Done);
  for (const auto& [transaction, order] : world.Records.Of<Orders>().ByTransaction)
    if (order.Player == asker.Id && order.IsPaid() && !order.IsConsumed) *answer.add_products() = order.Data;
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Validate{{pb::VALIDATE_XSOLLA_PURCHASE_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::ValidateXsollaPurchaseMessage>(pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  pb::ValidateXsollaPurchaseResponseMessage answer;
  if (said.xsollalogintoken() != LoginToken(asker)) {
    answer.set_status(TokenInvalid);
    return answer.SerializeAsString();
  }
  Order* const order = Find(world, said.transactionid());
  // The payment service is a little slower than the player, so the first question finds the order still open.
  const bool isFirstQuestion = order && !std::exchange(order->IsAsked, true);
  answer.set_status(!order || order->Player != asker.Id   ? NotFound
                    : order->IsCanceled                   ? Canceled
                    : order->IsConsumed                   ? AlreadyConsumed
                    : !order->IsPaid() || isFirstQuestion ? Pending
                                                          : Done);
  answer.set_retryaftermillis(500);
  if (answer.status() == Done) {
    order->IsConsumed = true;
    *answer.mutable_orderdata() = order->Data;
  }
  return answer.SerializeAsString();
}}};
}  // namespace
