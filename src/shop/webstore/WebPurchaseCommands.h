#pragma once
#include <WebPurchase/createXsollaPurchaseOrderMessage.pb.h>
#include <WebPurchase/createXsollaPurchaseOrderResponseMessage.pb.h>
#include <WebPurchase/expireXsollaPurchaseOrderMessage.pb.h>
#include <WebPurchase/expireXsollaPurchaseOrderResponseMessage.pb.h>
#include <WebPurchase/getNonConsumedXsollaProductsResponseMessage.pb.h>
#include <WebPurchase/getXsollaLoginTokenResponseMessage.pb.h>
#include <WebPurchase/validateXsollaPurchaseMessage.pb.h>
#include <WebPurchase/validateXsollaPurchaseResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "shop/webstore/WebOrders.h"

namespace game {
// Each command calls its callback exactly once, also without an answer. The command fails if the player has changed.
constexpr CommandRules ForThisPlayer{.UserIdBound = true};

// Asks for the token that opens the payment service. `onEnd` gets null without one, and the reason for the statistics.
class GetXsollaLoginTokenCommand final
    : public CommandOf<pb::GET_XSOLLA_LOGIN_TOKEN_MSG, NoBody, pb::GetXsollaLoginTokenResponseMessage> {
 public:
  using End = Callback<const Answer*, const std::string&>;
  explicit GetXsollaLoginTokenCommand(End onEnd) : CommandOf(ForThisPlayer), _onEnd(std::move(onEnd)) {}

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd(nullptr, "Command failed"); }
  const End _onEnd;
};

// Makes an order. `onEnd` gets its number, or an empty text and the reason for the statistics. It also fails if the
// scene has changed meanwhile, since the player shall not be asked to pay in another one.
class CreateXsollaPurchaseOrderCommand final
    : public CommandOf<pb::CREATE_XSOLLA_PURCHASE_ORDER_MSG, pb::CreateXsollaPurchaseOrderMessage,
                       pb::CreateXsollaPurchaseOrderResponseMessage> {
 public:
  using End = Callback<const std::string&, const std::string&>;
  CreateXsollaPurchaseOrderCommand(const std::string& productId, End onEnd);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd("", "Create xsolla order command failed."); }
  const End _onEnd;
};

// Ends an order that nobody will pay any more.
class ExpireXsollaPurchaseOrderCommand final
    : public CommandOf<pb::EXPIRE_XSOLLA_PURCHASE_ORDER_MSG, pb::ExpireXsollaPurchaseOrderMessage,
                       pb::ExpireXsollaPurchaseOrderResponseMessage> {
 public:
  explicit ExpireXsollaPurchaseOrderCommand(const std::string& transactionId) : CommandOf(ForThisPlayer) {
    _request.set_transactionid(transactionId);
  }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // it expires by itself
};

// Asks for the player's orders that are paid and that no device has taken yet.
class GetNonConsumedXsollaProductsCommand final : public CommandOf<pb::GET_NON_CONSUMED_XSOLLA_PRODUCTS_MSG, NoBody,
                                                                   pb::GetNonConsumedXsollaProductsResponseMessage> {
 public:
  explicit GetNonConsumedXsollaProductsCommand(Callback<const std::vector<WebOrder>&> onEnd)
      : CommandOf(ForThisPlayer), _onEnd(std::move(onEnd)) {}

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd({}); }
  const Callback<const std::vector<WebOrder>&> _onEnd;
};

// The server numbers them from 1.
enum class WebPurchaseValidationStatus {
  Success,
  Pending,
  AlreadyConsumed,
  Expired,
  Canceled,
  NotFound,
  TokenInvalid,
  Error
};
// Takes the goods of a paid order. If the server agrees, it counts the order as granted from then on.
class ValidateXsollaPurchaseCommand final
    : public CommandOf<pb::VALIDATE_XSOLLA_PURCHASE_MSG, pb::ValidateXsollaPurchaseMessage,
                       pb::ValidateXsollaPurchaseResponseMessage> {
 public:
  struct Verdict {
    WebPurchaseValidationStatus Status = WebPurchaseValidationStatus::Error;
    int64_t RetryAfterMillis = 0;
    std::string Currency = {}, Price = {};  // as it was paid
  };
  ValidateXsollaPurchaseCommand(const WebOrder& order, const std::string& loginToken,
                                Callback<const Verdict&> onJudged);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onJudged({}); }
  const Callback<const Verdict&> _onJudged;
};
}  // namespace game

template <>
struct engine::EnumNames<game::WebPurchaseValidationStatus> {
  static constexpr std::string_view Names[] = {"Success",  "Pending",  "AlreadyConsumed", "Expired",
                                               "Canceled", "NotFound", "TokenInvalid",    "Error"};
};
