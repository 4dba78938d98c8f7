#pragma once
#include <memory>

namespace engine {
class AdMediation;
class AnalyticsLibrary;
class AttributionKit;
class CrashReporter;
class Device;
class KeyStore;
class Notifications;
class PaymentWindow;
class SignInKit;
class Store;
class SupportKit;

// The phone on which the game runs: it makes its services, each once, when the engine starts, and the engine keeps them
// until it ends. Unless a class says otherwise, the game calls them on its main thread. They may work on any thread,
// but the game hears from them on the main one only (Engine::PostToMain).
// EngineOptions::MakePhone brings a phone. Without it, `Desk` plays one.
class Phone {
 public:
  virtual ~Phone() = default;
  virtual std::unique_ptr<AdMediation> MakeAdMediation() = 0;
  virtual std::unique_ptr<AnalyticsLibrary> MakeAnalyticsLibrary() = 0;
  virtual std::unique_ptr<AttributionKit> MakeAttributionKit() = 0;
  virtual std::unique_ptr<CrashReporter> MakeCrashReporter() = 0;
  virtual std::unique_ptr<Device> MakeDevice() = 0;
  virtual std::unique_ptr<KeyStore> MakeKeyStore() = 0;
  virtual std::unique_ptr<Notifications> MakeNotifications() = 0;
  virtual std::unique_ptr<PaymentWindow> MakePaymentWindow() = 0;
  virtual std::unique_ptr<SignInKit> MakeSignInKit() = 0;
  virtual std::unique_ptr<Store> MakeStore() = 0;
  virtual std::unique_ptr<SupportKit> MakeSupportKit() = 0;
};
}  // namespace engine
