/*
 * Translates between the billing service and the engine's Store, which takes a method name and one
 * text, and answers in the same form. The requests return without a result; what the store has to
 * say arrives later or within the call through Hear, which chooses by the method name, takes the
 * text apart and raises the matching event. Several values in one request are encoded into a
 * single text.
 */
#include "shop/billing/BillingProxy.h"

#include "database/DatabaseHelperService.h"
#include "engine/device/Store.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"

namespace game {
// Texts that the library has left out are empty.
static std::vector<std::string> Read(std::string_view text, size_t count) {
  // Filling up to count lets callers read that many texts without checking. Longer lists are not
  // cut, which HearInventory needs.
  auto texts = Store::Decode(text);
  if (texts.size() < count) texts.resize(count);
  return texts;
}
// Anything else, including an empty or missing text, is false.
static bool IsTrue(std::string_view text) {
  return text == "True" || text == "true";
}

std::string BillingPurchase::OrderId() const {
  return ServerJson::Parse(TransactionInfo)["orderId"].Text();
}

BillingProxy::BillingProxy() {
  _answered = Store::Instance().Answered.Subscribe(
      {this, [this](const std::string& method, const std::string& text) { Hear(method, text); }});
}
void BillingProxy::InitializeBilling(const std::string& publicKey) {
  Store::Instance().Call("initializeBilling", publicKey);
}
void BillingProxy::QueryInventory(const std::vector<std::string>& productIds) {
  Store::Instance().Call("queryInventory", Store::Encode(productIds));
}
void BillingProxy::StartPurchase(const std::string& productId, const std::string& payload) {
  DatabaseHelperService::SecureUserDatabase();  // nobody else knows what he has ordered
  Store::Instance().Call("startPurchase", Store::Encode({productId, payload}));
}
void BillingProxy::RetryPurchases() {
  Store::Instance().Call("retryPurchases");
}
void BillingProxy::ConsumePurchase(const std::string& transactionId) {
  DatabaseHelperService::SecureUserDatabase();  // from here on nobody else knows of the purchase
  Store::Instance().Call("consumePurchase", transactionId);
}

// Method names that are not listed here are ignored.
void BillingProxy::Hear(std::string_view method, const std::string& text) {
  if (method == "NativeCallInitializeResult") {
    const auto texts = Read(text, 2);
    OnInitializeResult(IsTrue(texts[0]), texts[1]);
  } else if (method == "NativeCallQueryInventoryResult") {
    HearInventory(text);
  } else if (method == "NativeCallPurchaseSuccess") {
    HearPurchases(text);
  } else if (method == "NativeCallPurchaseFail") {
    const auto texts = Read(text, 4);
    // A text that is no number becomes 0 and so ends as UnknownError, like a code above
    // PurchasePending. That value is the upper limit, so a code added behind it would need a new
    // limit here.
    const int code = ParseNumber<int>(texts[0]).value_or(0);
    const bool isKnown = code > 0 && code <= int(ErrorCode::PurchasePending);
    OnPurchaseFail({isKnown ? ErrorCode(code) : ErrorCode::UnknownError, texts[1], texts[2], IsTrue(texts[3])});
  } else if (method == "NativeCallLog") {
    LogManager::LogInfo(LogTag::Purchase, "{}", Read(text, 1)[0]);
  }
}

// The result, then four texts for each product: "p", currency, identifier and price.
void BillingProxy::HearInventory(const std::string& text) {
  const auto texts = Read(text, 1);
  std::vector<BillingProduct> products;
  // Two products make 9 texts, with groups starting at 1 and 5. An incomplete group at the end is
  // left out.
  for (size_t i = 1; i + 3 < texts.size(); i += 4) {
    // A missing "p" means that the groups are out of step, so the whole answer is reported as
    // failed rather than with wrong prices.
    if (texts[i] != "p") {
      LogManager::LogError(LogTag::Purchase, "Can not parse result!:{}", text);
      return OnQueryInventoryResult(false, {});
    }
    products.push_back({texts[i + 1], texts[i + 2], texts[i + 3]});
  }
  OnQueryInventoryResult(IsTrue(texts[0]), products);
}

// One purchase after another, with "&" between them; then "#", and whether they are delivered again.
void BillingProxy::HearPurchases(std::string_view text) {
  // Without a "#" the purchases reach to the end of the text, and the retry flag below is false.
  const size_t end = std::min(text.find('#'), text.size());
  std::vector<BillingPurchase> purchases;
  for (size_t from = 0; from < end;) {
    // In "A&B#true" the end is 3: the first piece is "A", the second "B", bounded by the end as no
    // "&" follows, and from becomes 4, which ends the loop.
    const size_t to = std::min(text.find('&', from), end);
    // Missing parts become empty texts here; the billing service checks for them before it
    // validates a purchase.
    const auto texts = Read(text.substr(from, to - from), 5);
    purchases.push_back({texts[0], texts[1], texts[2], texts[3], texts[4]});
    from = to + 1;
  }
  OnPurchaseSuccess(purchases, end < text.size() && IsTrue(text.substr(end + 1)));
}
}  // namespace game
