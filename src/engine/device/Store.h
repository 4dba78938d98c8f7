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
// The phone's store, with the calls and texts of its library. A desktop's store takes no money: it sells at once to a
// game without a key; otherwise the player says how his payment goes, and headless it does what `Next` has said. What is
// paid stays here, also when the game is killed, until it is consumed; it is delivered again whenever somebody asks.
class Store : public Single<Store>, public RoutineOwner {
 public:
  // What is paid and not consumed is kept in that file.
  Store(std::filesystem::path file, bool isHeadless) : _file(std::move(file)), _isHeadless(isHeadless) {}

  enum class Outcome { Sold, Cancelled, Refused, Pending };
  struct Reaction {
    Outcome Says = Outcome::Sold;
    double Seconds = 1;
    int Deliveries = 1;
  };
  // To the next purchase of a headless game. Without it: sold after a second. What is pending is paid when somebody
  // asks for deliveries.
  void Next(Reaction reaction) { _next.push_back(reaction); }
  // "4.99" in dollars for the id of a product; an empty text for what is not sold here.
  using Prices = std::function<std::string(const std::string& productId)>;
  void SetPrices(Prices prices) { _prices = std::move(prices); }
  std::string PriceOf(const std::string& productId) const { return _isOpen && _prices ? _prices(productId) : ""; }
  // A closed store has not even prices.
  void SetOpen(bool isOpen) { _isOpen = isOpen; }
  // The products that are paid, and not consumed.
  std::vector<std::string> Held() const;

  // The library's methods, as "startPurchase", with its own form of lists. Answers come in later frames.
  void Call(std::string_view method, const std::string& text = {});
  // Raised with the method of the game that the library calls, as "NativeCallPurchaseSuccess".
  Event<const std::string&, const std::string&> Answered;

  // The library's form of a list of texts.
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
