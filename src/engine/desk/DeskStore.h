#pragma once
#include <deque>
#include <filesystem>
#include <memory>
#include <optional>

#include "engine/core/Routines.h"
#include "engine/device/Store.h"

namespace engine {
// Takes no money: the player chooses how a payment ends, and in a headless game `Next` does. A game without a key gets
// everything without a question.
class DeskStore final : public Store, public RoutineOwner {
 public:
  static DeskStore& Instance() { return dynamic_cast<DeskStore&>(Store::Instance()); }
  // The file keeps the purchases that are not consumed yet.
  DeskStore(std::filesystem::path file, bool isHeadless) : _file(std::move(file)), _isHeadless(isHeadless) {}

  void Call(std::string_view method, const std::string& text) override;

  enum class Outcome { Sold, Cancelled, Refused, Pending };
  struct Reaction {
    Outcome Says = Outcome::Sold;
    double Seconds = 1;
    int Deliveries = 1;
  };
  // How the next purchase of a headless game ends. By default it is sold after a second. A pending purchase counts as
  // paid when the game calls "retryPurchases".
  void Next(Reaction reaction) { _next.push_back(reaction); }
  // A closed store sells nothing, and knows no prices.
  void SetOpen(bool isOpen) { _isOpen = isOpen; }
  // The products that are paid, and not consumed.
  std::vector<std::string> Held() const;

 private:
  struct Sale {
    std::string Transaction, Product, Payload;
    bool IsPaid = true;
  };
  Routine Sell(std::string product, std::string payload);
  Routine Answer(std::string method, std::string text, double seconds);
  Routine Deliver();
  Routine Ask(std::string product, std::shared_ptr<std::optional<Reaction>> said);
  std::string PriceOf(const std::string& product) const;
  std::string InventoryOf(const std::string& products) const;
  static std::string TextOf(const Sale& sale);
  std::vector<Sale> Read() const;
  void Write(const std::vector<Sale>& sales) const;

  const std::filesystem::path _file;
  const bool _isHeadless;
  bool _isOpen = true, _hasKey = false;
  std::deque<Reaction> _next;
};
}  // namespace engine
