#include "engine/desk/Desk.h"

#include "engine/Engine.h"
#include "engine/desk/DeskAdMediation.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/desk/DeskAttributionKit.h"
#include "engine/desk/DeskCrashReporter.h"
#include "engine/desk/DeskDevice.h"
#include "engine/desk/DeskKeyStore.h"
#include "engine/desk/DeskNotifications.h"
#include "engine/desk/DeskPaymentWindow.h"
#include "engine/desk/DeskSignInKit.h"
#include "engine/desk/DeskStore.h"
#include "engine/desk/DeskSupportKit.h"

namespace engine {
static const EngineOptions& Options() {
  return Engine::Instance().Options();
}

Desk::Desk() : _sheet(Options().Headless) {}

std::unique_ptr<AdMediation> Desk::MakeAdMediation() {
  return std::make_unique<DeskAdMediation>();
}
std::unique_ptr<AnalyticsLibrary> Desk::MakeAnalyticsLibrary() {
  return std::make_unique<DeskAnalyticsLibrary>();
}
std::unique_ptr<AttributionKit> Desk::MakeAttributionKit() {
  return std::make_unique<DeskAttributionKit>();
}
std::unique_ptr<CrashReporter> Desk::MakeCrashReporter() {
  return std::make_unique<DeskCrashReporter>();
}
std::unique_ptr<Device> Desk::MakeDevice() {
  return std::make_unique<DeskDevice>(Options().Headless);
}
std::unique_ptr<KeyStore> Desk::MakeKeyStore() {
  return std::make_unique<DeskKeyStore>(Options().Data / "key");
}
std::unique_ptr<Notifications> Desk::MakeNotifications() {
  return std::make_unique<DeskNotifications>();
}
std::unique_ptr<PaymentWindow> Desk::MakePaymentWindow() {
  return std::make_unique<DeskPaymentWindow>();
}
std::unique_ptr<SignInKit> Desk::MakeSignInKit() {
  return std::make_unique<DeskSignInKit>();
}
std::unique_ptr<Store> Desk::MakeStore() {
  return std::make_unique<DeskStore>(Options().Data / "store", Options().Headless);
}
std::unique_ptr<SupportKit> Desk::MakeSupportKit() {
  return std::make_unique<DeskSupportKit>();
}
}  // namespace engine
