#include "engine/device/Phone.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <thread>

#include "engine/desk/Desk.h"
#include "engine/desk/DeskNotifications.h"
#include "engine/device/PaymentWindow.h"
#include "engine/device/Store.h"
#include "tests/support/Story.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
struct PocketStore final : Store {
  void Call(std::string_view method, const std::string& text) override { Say(std::string(method) + " " + text); }
};
struct PocketPhone final : Desk {
  std::unique_ptr<Store> MakeStore() override { return std::make_unique<PocketStore>(); }
};
// Its libraries are quicker than the engine.
struct HastyPhone final : Desk {
  HastyPhone() {
    Engine::Instance().NotifyPause(true);
    std::thread([] { Engine::Instance().PostToMain([] { Say("answered"); }); }).join();
  }
};

TEST(Phone, ReplacesTheDesksServicesOneByOne) {
  World world({}, {.MakePhone = [] { return std::make_unique<PocketPhone>(); }});
  Store::Instance().Call("consumePurchase", "17");
  EXPECT_THAT(Told(), testing::ElementsAre("consumePurchase 17"));
  EXPECT_THAT(DeskNotifications::Instance().All(), testing::IsEmpty());

  Desk::Instance().SetPrices([](const std::string&) { return "4.99"; });
  auto& window = PaymentWindow::Instance();
  window.SignIn({"", "token"});
  window.FetchProducts({"coins"}, [](const std::vector<PaymentWindow::Product>& products) {
    for (const auto& product : products) Say(fmt::format("{} {}", product.Id, product.Price));
  });
  world.Frame();
  EXPECT_THAT(Told(), testing::ElementsAre("coins 4990000")) << "in the desk's window";
}

TEST(Phone, MayAnswerWhileTheEngineIsStillBeingMade) {
  World world({}, {.MakePhone = [] { return std::make_unique<HastyPhone>(); }});
  const auto listening = world.Engine().Paused.Subscribe([](bool sleeps) { Say(sleeps ? "sleeps" : "wakes"); });
  world.Frame();
  EXPECT_THAT(Told(), testing::ElementsAre("sleeps", "answered"));
}
}  // namespace
