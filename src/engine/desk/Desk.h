#pragma once
#include <functional>

#include "engine/desk/SystemSheet.h"
#include "engine/device/Phone.h"

namespace engine {
// Plays the phone on a desktop and in tests. These decide what happens next, and read what the game has told a service,
// by the service's own class: DeskStore::Instance().Next(...).
class Desk : public Phone, public Single<Desk> {
 public:
  Desk();
  std::unique_ptr<AdMediation> MakeAdMediation() override;
  std::unique_ptr<AnalyticsLibrary> MakeAnalyticsLibrary() override;
  std::unique_ptr<AttributionKit> MakeAttributionKit() override;
  std::unique_ptr<CrashReporter> MakeCrashReporter() override;
  std::unique_ptr<Device> MakeDevice() override;
  std::unique_ptr<KeyStore> MakeKeyStore() override;
  std::unique_ptr<Notifications> MakeNotifications() override;
  std::unique_ptr<PaymentWindow> MakePaymentWindow() override;
  std::unique_ptr<SignInKit> MakeSignInKit() override;
  std::unique_ptr<Store> MakeStore() override;
  std::unique_ptr<SupportKit> MakeSupportKit() override;

  // What its store and its payment window ask for a product: "4.99" in dollars, or an empty text if it is not sold.
  using Prices = std::function<std::string(const std::string& productId)>;
  void SetPrices(Prices prices) { _prices = std::move(prices); }
  std::string PriceOf(const std::string& productId) const { return _prices ? _prices(productId) : ""; }

 private:
  SystemSheet _sheet;
  Prices _prices;
};
}  // namespace engine
