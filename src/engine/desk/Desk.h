#pragma once
#include "engine/desk/SystemSheet.h"
#include "engine/device/Phone.h"

namespace engine {
// Plays the phone on a desktop and in tests. Each of its services behaves, remembers what the game has told it, and has
// hooks that decide what happens next. Tests reach these by the service's own class: DeskStore::Instance().Next(...).
class Desk : public Phone {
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

 private:
  SystemSheet _sheet;
};
}  // namespace engine
