// One player, two phones, and a network and a disk that fail him. Stories are lines of words:
//   1 2   his phone is killed, and he goes on with that one, which may be the same
//   X     the battery of his phone dies, and he goes on after charging it
//   O     he opens his other phone, only looks at it for 90 minutes, and goes on with this one
//   W B   he wins a level; he buys a magnet
//   C G   he pays for a bag of coins; the helpers of the game give him a thousand
//   K     he pays, the server's answer gets lost, and it has just been told again
//   - +   there is no network; there is one again
//   L R   the server has done what comes next, but its answer gets lost; it refuses, and wants to know all
//   Na    after the first write of a database, nothing that his phone says arrives any more; Nz: after the 26th
//   F D E the disk is full; so it is, and its reserve is used up; there is room again
//   T     his phone's clock goes 90 minutes ahead
//   P     somebody calls
//   S     a minute passes
// `./check --long` makes up some hundred more. A story that fails is told in its shortest form: put it into the list.
#include <SupportGift/supportGiftsMeta.pb.h>
#include <gmock/gmock.h>
#include <marathonInfoResponseMessage.pb.h>
#include <syncMarathonProgressMessage.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "events/marathon/MarathonEventService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/LevelWonClaimSortService.h"
#include "player/UserService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/LocalSaleData.h"
#include "social/support/SupportGiftService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/LongRuns.h"
#include "tests/support/PowerCut.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
constexpr int FirstLevel = 20, Prizes = 8, Bag = 500, Gift = 2 * Bag;

// The books of the player. Each level brings a hundred coins, and a magnet costs one: whatever is lost, paid twice or
// torn apart shows in a sum.
struct Ledger {
  int Level = 0, Coins = 0, Magnets = 0;

  static Ledger Of(const pb::InventoryMetaData& inventory) {
    return {inventory.level(), inventory.coins(), inventory.booster1()};
  }
  static Ledger OfPhone() {
    const auto& inventory = InventoryService::Instance();
    return {inventory.CurrentLevel(), inventory.Coins(), inventory.GetItemAmount(InventoryType::MagnetBooster)};
  }
  // What the player was sold and given, beside the coins from levels. A magnet counts as the coin that it has cost.
  int Presents() const { return Coins + Magnets - (100 + 3 + (Level - FirstLevel) * 100); }
  bool IsTorn() const { return Level != 1 && (Presents() % Bag != 0 || Presents() < 0); }
  bool operator==(const Ledger&) const = default;
  std::string Text() const { return fmt::format("level {}, {} coins, {} magnets", Level, Coins, Magnets); }
};

// A key challenge: each level brings the key for a prize, and each prize is twice the one before.
std::string KeyChallenge() {
  std::string steps;
  for (int step = 0; step < Prizes; ++step)
    steps += fmt::format(R"({}{{"step": {}, "target": 1, "reward": {{"reward_type": 11, "amount": {}}}}})",
                         step ? "," : "", step + 1, 1 << step);
  return R"({"marathon_type": 2, "keys": [], "steps": [)" + steps + "]}";
}

// After `writes` writes of its databases, nothing that the game sends reaches the server any more.
class BrokenLine {
 public:
  BrokenLine(GameServer& server, int writes) {
    _server = &server;
    _left = writes;
  }
  ~BrokenLine() { _server->IsDeaf = false; }

 private:
  static void Count() {
    if (--_left == 0) _server->IsDeaf = true;
  }
  static ssize_t Write(int file, const void* bytes, size_t size) {
    Count();
    return write(file, bytes, size);
  }
  static ssize_t WriteAt(int file, const void* bytes, size_t size, off_t at) {
    Count();
    return pwrite(file, bytes, size, at);
  }
  inline static GameServer* _server = nullptr;
  inline static int _left = 0;
  DiskWrites _writes{&Write, &WriteAt};
};

class Story {
 public:
  // The first fault of the story; empty if all went well.
  static std::string FindFault(std::string_view words) {
    Story story;
    for (size_t i = 0; i < words.size(); ++i) {
      if (words[i] == 'N' && i + 1 < words.size()) {
        story.BreakLine(words[++i] - 'a' + 1);
        continue;
      }
      story.Do(words[i]);
      if (const std::string fault = story.FindFault(words[i]); !fault.empty())
        return fmt::format("after {}: {}", words.substr(0, i + 1), fault);
    }
    return story.FindLoss();
  }

 private:
  Story() {
    RememberKeys();
    Start(FirstLevel);
    // His lives come back meanwhile. He has lost the last one a minute ago: each game begins at the same time, and both
    // phones would correct a later one to the same second.
    InventoryService::Instance().SetItemAmount(InventoryType::Life, 2);
    InventoryService::Instance().SetItemAmount(InventoryType::LastLifeUsedTime,
                                               TimeUtils::CurrentUtcTimeInSeconds() - 60);
  }

  void Start(int level = 0) {
    _line.reset();
    _server.Next({}, 0);
    // The server gives a new phone the first player from whom it has heard nothing. That shall be the same one again.
    _server.Visit([](LiveWorld& world) { world.Players[GameServer::FirstPlayer].Said.clear(); });
    const auto data = _folder / std::string(1, _phone);
    _game.emplace(GameStart{.Level = level, .Data = data, .Files = _server.Settings()});
    _game->IgnoreErrors();
    _game->Run(2);  // a new phone is called home from its first level
    _game->RunUntilSceneIsOpen();
    LiveEvent{.Type = EventType::Marathon, .Data = KeyChallenge()}.Arrive();
    _game->Run(1);
    _power.emplace(data, _folder / "left");  // what was written until now lies on the disk
  }
  void Kill(bool losesPower = false) {
    const auto data = _folder / std::string(1, _phone), kept = _folder / "kept";
    if (losesPower) _power->Happens();
    CopyData(losesPower ? _folder / "left" : data, kept);
    _power.reset();
    _disk.reset();
    _line.reset();
    _game.reset();
    std::filesystem::remove_all(data);
    std::filesystem::rename(kept, data);
  }

  void Do(char word) {
    auto& device = DeskDevice::Instance();
    switch (word) {
      case '1':
      case '2':
        Kill();
        _phone = word;
        return Start();
      case 'X':
        Kill(true);
        _isAnyAnswerLost = true;
        return Start();
      case 'O':
        _levelToKeep = Ledger::OfPhone().Level;
        Do(_phone == '1' ? '2' : '1');
        Do('T');
        return Do(_phone == '1' ? '2' : '1');
      case 'W':
        return Win();
      case 'B':
        InventoryService::Instance().TryBuyWithCoins(InventoryType::MagnetBooster, 1, 1, "");
        break;
      case 'C':
        return Pay();
      case 'K':
        _server.Next({.Status = 0}, 1, pb::SYNC_INVENTORY_MSG);
        Pay();
        return _game->RunUntil([] { return InventorySync::Given().empty(); });
      case 'G':
        return TakeGift();
      case '-':
      case '+':
        _line.reset();
        device.SetNetwork(word == '-' ? Reachability::None : Reachability::LocalNetwork);
        break;
      case 'L':
        _server.Next({.Status = 0});
        _isAnyAnswerLost = true;
        break;
      case 'R':  // it may have carried out what it refuses, so that this answer is lost as well
        _server.Next({.Result = pb::RESULT_OUT_OF_SYNC});
        _isAnyAnswerLost = true;
        break;
      case 'F':
      case 'D':
        if (!_disk) _disk.emplace(word == 'F' ? 2'000'000 : 0);
        break;
      case 'T':
        Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::minutes(90));
        break;
      case 'E':  // he has left the game to make room
        _disk.reset();
        [[fallthrough]];
      case 'P':
        _game->Engine().NotifyPause(true);
        _game->Frame();
        _game->Engine().NotifyPause(false);
        break;
      case 'S':
        _server.Next({}, 0);
        _game->Run(65);
        break;
      default:
        break;
    }
    _game->Run(0.2);
    _game->RunUntilSceneIsOpen();
  }
  void Win() {
    auto& user = UserService::Instance();
    user.OnLevelStart();
    MarathonEventService::Instance().IncreaseCollectCount();
    UserPropertiesDao::Instance().Write([&] {
      InventoryService::Instance().AddItemAmount(InventoryType::Coin, 100);
      user.OnLevelWon(3, 0);
    });
    _game->Run(0.2);
    _game->RunUntilSceneIsOpen();
  }

  void BreakLine(int writes) { _line.emplace(_server, writes); }
  void Pay() {
    const CoinPackage& bag = *LocalSaleData::CoinPackages()[1];
    std::optional<BillingResult> result;
    BillingAPIService::Instance().StartPurchase(bag.ProductId, "", "",
                                                {&_game->Root(), [&](BillingResult ended) { result = ended; }});
    _game->RunUntil([&] { return result.has_value(); });
    (result == BillingResult::Success ? _presents : _latePresents) += bag.Coins;
  }
  // The server gives one gift for each log that the player sends.
  void TakeGift() {
    _server.Next({}, 0);
    _server.Visit([](LiveWorld& world) { ++world.Players[GameServer::FirstPlayer].Said[pb::SEND_LOGS_MSG].Times; });
    pb::SupportGiftsMeta gift;
    gift.set_userid(GameServer::FirstPlayer);
    gift.set_coin(Gift);
    const auto taken = [this] { return _server.Known().Said[pb::CONSUME_SUPPORT_GIFT_MSG].Times; };
    const int before = taken();
    SupportGiftService::Instance().ClaimSupportGift(gift, {});
    _game->Run(0.2);
    _presents += (taken() - before) * Gift;
  }

  // The server tells of keys what it was told last.
  void RememberKeys() {
    if (const auto player = _server.Known(); player.HasSaid(pb::SYNC_MARATHON_PROGRESS_MSG)) {
      const auto told = player.LastSaid<pb::SyncMarathonProgressMessage>(pb::SYNC_MARATHON_PROGRESS_MSG);
      _keys.mutable_info()->set_step(told.step());
      _keys.mutable_info()->set_progress(told.progress());
    }
    _keys.mutable_info()->set_eventid(41);
    _server.Reply(pb::MARATHON_INFO_MSG, _keys);
  }

  // What was sold and given on a phone may wait there until he opens it again.
  std::string FindLoss() const {
    const int presents = Ledger::OfPhone().Presents();
    if (presents >= _presents && (_isAnyAnswerLost || presents <= _presents + _latePresents)) return {};
    return fmt::format("he was sold and given {}, and has {}", _presents, presents);
  }
  std::string FindFault(char word) {
    RememberKeys();
    const Ledger phone = Ledger::OfPhone(), known = Ledger::Of(_server.Known().State.inventory());
    if (phone.IsTorn()) return "torn: the phone has " + phone.Text();
    if (known.Level != 0 && known.IsTorn()) return "torn: the server has " + known.Text();
    if (known.Level < _knownLevel)
      return fmt::format("the server has forgotten level {}: {}", _knownLevel, known.Text());
    _knownLevel = known.Level;
    if (word != 'S' || Device::Instance().Network() == Reachability::None || _server.IsDeaf) return {};
    if (phone != known) return fmt::format("the phone has {}, and the server {}", phone.Text(), known.Text());
    if (phone.Level < _levelToKeep) return fmt::format("level {} has become {}", _levelToKeep, phone.Level);
    const int prizes = InventoryService::Instance().GetItemAmount(InventoryType::LightningBooster) - 3;
    const int steps = MarathonEventService::Instance().CurrentStep();
    if (prizes != (1 << steps) - 1) return fmt::format("{} steps of keys, and prizes of {:b}", steps, prizes);
    return {};
  }

  const FreshFolder _folder;
  GameServer _server;
  std::optional<PowerCut> _power;
  std::optional<HeadlessGame> _game;
  std::optional<FullDisk> _disk;
  std::optional<BrokenLine> _line;
  char _phone = '1';
  int _levelToKeep = 0;
  int _presents = 0;              // that he was sold and given
  int _latePresents = 0;          // that he wanted to buy, and gets later if the store has sold them
  bool _isAnyAnswerLost = false;  // then some may come twice
  int _knownLevel = 0;
  pb::MarathonInfoResponseMessage _keys;  // as the server knows them
};

// All is well again, and he opens both phones.
constexpr auto End = "E+1S2S1S";
bool Fails(const std::string& words) {
  return !Story::FindFault(words + End).empty();
}
}  // namespace

struct TwoPhones : testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(, TwoPhones,
                         testing::Values("WBS2SWS1S",     // each goes on where the other was
                                         "-W12S",         // the server hears of a prize, and he changes at once
                                         "S-W2WS1+S",     // what one has won alone gives way, with its prize
                                         "S-WW2WS1S2S",   // and is not told to the server any more
                                         "SP-W+S2S",      // he wins before the ping is answered
                                         "SLWS2S",        // the answer is lost
                                         "SRWS2SRBS1S",   // the server wants to know all
                                         "SDWBWES1S",     // the disk is full, and he wins
                                         "W2+DW12",       // what has found no room is forgotten
                                         "SFGCW1S",       // what was given finds room in the reserve
                                         "WS-C2W1S",      // he pays, and the other phone is faster
                                         "S-C2C1+S2S",    // or has bought the same
                                         "C2CS1S",        // before the server has heard of the first
                                         "S-C2K1S2S1S",   // and is killed as soon as the server has heard of it
                                         "WSNeG2W1S",     // so it is after a gift that is given once
                                         "WS-WWOS",       // the other phone is only opened
                                         "SLB2S-WWOS",    // also if it has lost an answer
                                         "SLB-B2S1S2S",   // what only a full sync has told reaches the other phone
                                         "W21RCC2B1S",    // also if he closes the game before home is open
                                         "-PR+W2B1S",     // together with the claims of its prizes
                                         "SCGXS2S",       // the battery dies after he was sold and given something
                                         "WSTWS2WS1S"));  // a clock that is off
TEST_P(TwoPhones, BelongToOnePlayer) {
  EXPECT_EQ(Story::FindFault(GetParam()), "");
}

struct TwoPhonesAtRandom : testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, TwoPhonesAtRandom, testing::Range(0, InLongRuns(8, 0)));
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(TwoPhonesAtRandom);
TEST_P(TwoPhonesAtRandom, BelongToOnePlayer) {
  std::minstd_rand random(SeedOf(GetParam() + 1));
  for (int story = 0; story < 25; ++story) {
    constexpr std::string_view all = "1122XWWWWBBCC-+LRFEPSSN";
    std::string words;
    for (int i = 0; i < 12; ++i) {
      words += all[random() % all.size()];
      if (words.back() == 'N') words += {char('a' + random() % 26), 'C'};
    }
    if (Fails(words)) {
      words = Shortened(words, Fails) + End;
      ADD_FAILURE() << words << ": " << Story::FindFault(words);
    }
  }
}
}  // namespace game
