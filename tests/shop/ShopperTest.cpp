// A shopper on his phone, and a store, a server and a line that fail him. All that he buys is one product of the phone's
// store, and whatever he does, he gets what he has paid for, once. Stories are lines of words:
//   a b c   he orders an offer: of 1 coin, of 100, of 10,000
//   R X P   the store refuses the next order; he cancels it; he pays it later
//   D G     the store delivers it twice; it says nothing for a minute, and he gives up
//   L       the server's answer to the next payment gets lost
//   - +     there is no network; there is one again
//   S       he signs in with another account, or out again
//   K       the game is killed
//   H       home opens anew
// `./check --long` makes up some hundred. A story that fails is told in its shortest form: put it into the list.
#include <gtest/gtest.h>
#include <messageTypes.pb.h>

#include "database/DatabaseHelperService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskStore.h"
#include "foundation/scopes/Scenes.h"
#include "player/InventoryService.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/ShopLoadingView.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LongRuns.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
using Outcome = DeskStore::Outcome;

class Story {
 public:
  // What is wrong at the end of the story; empty if all is well.
  static std::string FindFault(std::string_view words) {
    Story story;
    for (const char word : words) story.Do(word);
    story.WaitForStore();
    std::string faults;
    for (const char word : std::string_view("+HHSHH")) {
      story.Do(word);
      if (word == 'H') faults = story.FindFault();
      if (word == 'S' && !faults.empty()) return faults;
    }
    return faults;
  }

 private:
  Story() {
    Start(24);
    UserPropertiesDao::Instance().GoogleId.Set("ada");  // a guest would take his orders along
    for (int i = 0; i < 2; ++i) {                       // from now on the phone knows both
      _before[Player()] = Coins();
      Do('S');
    }
  }
  static int64_t Player() { return UserService::Instance().UserId(); }
  static int Coins() { return InventoryService::Instance().Coins(); }

  void Start(int level = 0) {
    _server.Next({}, 0);
    _game.emplace(GameStart{.Level = level, .Data = _data, .Files = _server.Settings()});
    _game->IgnoreErrors();
    auto facts = Device::Instance().About();
    facts.Country = "TR";  // where the game does not ask for consent about videos
    Device::Instance().SetFacts(facts);
    _hearing = Store::Instance().Answered.Subscribe(
        {&_game->Root(), [this](const std::string& method, const std::string& text) { Hear(method, text); }});
    _game->RunUntil([] { return Player() != 0; });
    _game->Run(1);
  }

  void Do(char word) {
    auto& device = DeskDevice::Instance();
    switch (word) {
      case 'a':
      case 'b':
      case 'c':
        return Order(word == 'a' ? 1 : word == 'b' ? 100 : 10'000);
      case 'R':
        return DeskStore::Instance().Next({.Says = Outcome::Refused});
      case 'X':
        return DeskStore::Instance().Next({.Says = Outcome::Cancelled});
      case 'P':
        return DeskStore::Instance().Next({.Says = Outcome::Pending});
      case 'D':
        return DeskStore::Instance().Next({.Deliveries = 2});
      case 'G':
        return DeskStore::Instance().Next({.Seconds = 60});
      case 'L':
        return _server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG);
      case '-':
      case '+':
        return device.SetNetwork(word == '-' ? Reachability::None : Reachability::LocalNetwork);
      case 'S':
        return ChangePlayer();
      case 'K':
        return Kill();
      case 'H':
        Scenes::Instance().OpenMainScene();
        _game->RunUntilSceneIsOpen();
        _game->Run(2);
        return DialogService::Instance().CloseAllDialogsSilent();
      default:
        return;
    }
  }

  void Order(int coins) {
    EndPurchase();
    WaitForStore();
    if (Device::Instance().Network() == Reachability::None) return;
    const auto offer = std::make_shared<OfferPackage>();
    offer->Type = ShopPackageType::FlashOffer;
    offer->ProductId = "net.tarvogames.morvik.flashdeal_5";
    offer->Coins = coins;
    _order = {Player(), coins};
    BasePurchaseFlowController::Start({offer, ShopType::ShopPage, ShopTrigger::Shop});
    const double end = Clock::Instance().GameTime() + 46;
    while (_order && Clock::Instance().GameTime() < end) _game->Frame();
    if (_order)
      _game->Tap(*DialogService::Instance().DialogContainer().GetInTree<ShopLoadingView>()->Object().Find("Close"));
    else if (_isRefused)  // the game believes it after a second; if it is killed before, nobody knows what was sold
      _game->Run(1.1);
  }
  // It answers at last.
  void WaitForStore() {
    while (_order) _game->Run(1);
  }
  // What the store says of his order. It refuses one while it holds another one.
  void Hear(const std::string& method, const std::string& text) {
    const bool isSold = method == "NativeCallPurchaseSuccess" && text.ends_with("#False");
    const bool isFailed = method == "NativeCallPurchaseFail";
    if (!_order || (!isSold && !isFailed)) return;
    constexpr auto isPaidLater = "3";
    _isRefused = isFailed && Store::Decode(text).front() != isPaidLater;
    if (!_isRefused) _paid[_order->Player] += _order->Coins;
    _order.reset();
  }
  void EndPurchase() {
    while (BasePurchaseFlowController::IsRunning()) {
      _game->Run(0.5);
      DialogService::Instance().CloseAllDialogsSilent();
    }
  }

  void ChangePlayer() {
    EndPurchase();
    const int64_t before = Player(), other = GameServer::SecondPlayer;
    if (before == other) {
      PlayerChange::SignOut();
    } else {
      DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(other, _server.Known(other).Token, "ben");
      PlayerChange::SignIn(other, SocialAccountType::Google);
    }
    ScopeManager::Instance().WaitAndRestart();
    _game->RunUntil([&] { return UserService::Find() && Player() != before; });
    _game->RunUntilSceneIsOpen();
  }
  void Kill() {
    const auto kept = _folder / "kept";
    CopyData(_data, kept);
    _game.reset();
    std::filesystem::remove_all(_data);
    std::filesystem::rename(kept, _data);
    _order.reset();  // the store has forgotten what it was asked for
    Start();
  }

  std::string FindFault() {
    const int has = Coins() - _before[Player()], paid = _paid[Player()];
    return has == paid ? "" : fmt::format("{} has paid for {} coins, and has {}", Player(), paid, has);
  }

  const FreshFolder _folder;
  const std::filesystem::path _data = _folder / "data";
  GameServer _server;
  std::optional<HeadlessGame> _game;
  Subscription _hearing;
  struct Ordered {
    int64_t Player;
    int Coins;
  };
  std::optional<Ordered> _order;          // that the store has not answered yet
  bool _isRefused = false;                // the last one that it has answered
  std::map<int64_t, int> _before, _paid;  // by player
};
bool Fails(const std::string& words) {
  return !Story::FindFault(words).empty();
}
}  // namespace

struct Shopper : testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(, Shopper,
                         testing::Values("RaLbb",   // what was refused once does not come in place of another one
                                         "PaSH",    // who pays later gets it, whoever plays then
                                         "PaSRbH",  // also if that one has wanted the same
                                         "GaS"));   // and if he has given up waiting
TEST_P(Shopper, GetsWhatHeHasPaidFor) {
  EXPECT_EQ(Story::FindFault(GetParam()), "");
}

struct ShopperAtRandom : testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, ShopperAtRandom, testing::Range(0, InLongRuns(8, 0)));
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(ShopperAtRandom);
TEST_P(ShopperAtRandom, GetsWhatHeHasPaidFor) {
  std::minstd_rand random(SeedOf(GetParam() + 1));
  for (int story = 0; story < 25; ++story) {
    constexpr std::string_view all = "aaabbbcccRRXPPDGLL-+SSKH";
    std::string words;
    for (int i = 0; i < 12; ++i) words += all[random() % all.size()];
    if (!Fails(words)) continue;
    words = Shortened(words, Fails);
    ADD_FAILURE() << words << ": " << Story::FindFault(words);
  }
}
}  // namespace game
