#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// The phone's store, with the calls and texts of its library. What is paid stays in the store until it is consumed,
// even if the game is killed. All answers come in later frames, as lists that Encode has made:
//
//   Call               with                    is answered by
//   initializeBilling  the public key          NativeCallInitializeResult: "True", or "False" and the reason
//   queryInventory     list: ids of products   NativeCallQueryInventoryResult: "True" or "False"; then "p", currency
//                                              ("USD"), id and bare price ("4.99") of each product that is sold
//   startPurchase      list: product, payload  NativeCallPurchaseSuccess or NativeCallPurchaseFail
//   consumePurchase    a transaction           nothing
//   retryPurchases                             NativeCallPurchaseSuccess, if anything is paid and not consumed
//
// NativeCallPurchaseSuccess brings a list for each purchase: transaction, product, payload, receipt, signature. "&"
// stands between two lists, and at the end "#True" if they are delivered again, else "#False"; these are not encoded.
// Transaction, receipt and signature are never empty: the player would pay and get nothing. A store that does not sign
// sends any other text.
//
// NativeCallPurchaseFail brings a code (1: the player has cancelled, 2: he cannot buy here, 3: he pays later, 0: all
// else), a message, the product, and "True" if it answers "retryPurchases". NativeCallLog may bring a line for the log.
class Store : public Single<Store> {
 public:
  virtual ~Store() = default;

  // Calls a method of the library.
  virtual void Call(std::string_view method, const std::string& text = {}) = 0;
  // Raised when the library calls a method of the game: its name and its text.
  Event<const std::string&, const std::string&> Answered;

  // The library's format for a list of texts.
  static std::string Encode(const std::vector<std::string>& texts);
  static std::vector<std::string> Decode(std::string_view text);
};
}  // namespace engine
