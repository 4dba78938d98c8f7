#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// The phone's store, with the calls and texts of its library. What is paid stays in the store until it is consumed,
// even if the game is killed. All answers come in later frames:
//
//   Call               with              is answered by
//   initializeBilling  the public key    NativeCallInitializeResult: "True", or "False" and the reason
//   queryInventory     ids of products   NativeCallQueryInventoryResult: "True" or "False"; then "p", currency, id and
//                                        price of each product that is sold
//   startPurchase      product, payload  NativeCallPurchaseSuccess or NativeCallPurchaseFail
//   consumePurchase    a transaction     nothing
//   retryPurchases                       NativeCallPurchaseSuccess, if anything is paid and not consumed
//
// NativeCallPurchaseSuccess brings a list for each purchase (transaction, product, payload, receipt, signature) with
// "&" between them, then "#True" if they are delivered again, else "#False". NativeCallPurchaseFail brings a code (1:
// the player has cancelled, 2: he cannot buy here, 3: he pays later, 0: all else), a message, the product, and "True"
// if it answers "retryPurchases".
class Store : public Single<Store> {
 public:
  virtual ~Store() = default;

  // Calls a method of the library with a text or an encoded list.
  virtual void Call(std::string_view method, const std::string& text = {}) = 0;
  // Raised when the library calls a method of the game: its name and its text.
  Event<const std::string&, const std::string&> Answered;

  // The library's format for a list of texts.
  static std::string Encode(const std::vector<std::string>& texts);
  static std::vector<std::string> Decode(std::string_view text);
};
}  // namespace engine
