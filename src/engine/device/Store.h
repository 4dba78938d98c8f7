#pragma once
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Routines.h"
#include "engine/core/Single.h"

namespace engine {
// The phone's store, with the calls and texts of its library. A desktop's store takes no money: the player chooses how
// a payment ends, and in a headless game `Next` does. A game without a key gets everything without a question. What is
// paid stays in the store until it is consumed, even if the game is killed, and is delivered again on request.
class Store : public Single<Store>, public RoutineOwner {
 public:
  // The file keeps the purchases that are not consumed yet.
  Store(std::filesystem::path file, bool isHeadless) : _file(std::move(file)), _isHeadless(isHeadless) {}

  enum class Outcome { Sold, Cancelled, Refused, Pending };
  struct Reaction {
    Outcome Says = Outcome::Sold;
    double Seconds = 1;
    int Deliveries = 1;
  };
  // How the next purchase of a headless game ends. By default it is sold after a second. A pending purchase counts as
  // paid when the game calls "retryPurchases".
  void Next(Reaction reaction) { _next.push_back(reaction); }
  // "4.99" in dollars for the id of a product; an empty text for what is not sold here.
  using Prices = std::function<std::string(const std::string& productId)>;
  void SetPrices(Prices prices) { _prices = std::move(prices); }
  std::string PriceOf(const std::string& productId) const { return _isOpen && _prices ? _prices(productId) : ""; }
  // A closed store sells nothing, and knows no prices.
  void SetOpen(bool isOpen) { _isOpen = isOpen; }
  // The products that are paid, and not consumed.
  std::vector<std::string> Held() const;

  // Calls a method of the library, such as "startPurchase", with a text or an encoded list. It answers in later frames.
  void Call(std::string_view method, const std::string& text = {});
  // Raised when the library calls a method of the game: its name, such as "NativeCallPurchaseSuccess", and its text.
  Event<const std::string&, const std::string&> Answered;

  // The library's format for a list of texts.
  static std::string Encode(const std::vector<std::string>& texts);
  static std::vector<std::string> Decode(std::string_view text);

 private:
  struct Sale {
    std::string Transaction, Product, Payload;
    bool IsPaid = true;
  };
  Routine Sell(std::string product, std::string payload);
  Routine Answer(std::string method, std::string text, double seconds);
  Routine Deliver();
  Routine Ask(std::string product, std::shared_ptr<std::optional<Reaction>> said);
  std::string InventoryOf(const std::string& products) const;
  static std::string TextOf(const Sale& sale);
  std::vector<Sale> Read() const;
  void Write(const std::vector<Sale>& sales) const;

  const std::filesystem::path _file;
  const bool _isHeadless;
  bool _isOpen = true, _hasKey = false;
  Prices _prices;
  std::deque<Reaction> _next;
};
}  // namespace engine
