// One player and his album on two phones. Stories are rows of words:
//   1 2   his phone is killed, and he goes on with that one
//   C     a wild card completes a set
//   -     there is no network, until he goes on with the next phone
//   S     a minute passes
// In the end each set that is in the album was paid once, on the phone and on the server.
#include <gtest/gtest.h>

#include "engine/desk/DeskDevice.h"
#include "player/ClaimService.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
class AlbumStory {
 public:
  AlbumStory() { GoOnWith('1', 40); }
  void Do(char word) {
    if (word == '1' || word == '2') {
      GoOnWith(word);
    } else if (word == 'C') {
      ClaimService::Instance().ClaimReward({InventoryType::WildCard, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
    } else if (word == '-') {
      DeskDevice::Instance().SetNetwork(Reachability::None);
    } else {
      _game->Run(65);
    }
    _game->Run(0.2);
  }
  int UnpaidCoins() const {
    int coins = _coins;
    for (SetId set(1); set.IsSound(); ++set.Number)
      if (Cards().CheckAllCardsInSetOwned(set)) coins += Season().GetSetRewardData(set).Amount;
    EXPECT_EQ(_server.Known().State.inventory().coins(), InventoryService::Instance().Coins());
    return coins - InventoryService::Instance().Coins();
  }

 private:
  void GoOnWith(char phone, int level = 0) {
    const auto data = _folder / std::string(1, _phone), kept = _folder / "kept";
    if (_game) {
      CopyData(data, kept);
      _game.reset();
      std::filesystem::remove_all(data);
      std::filesystem::rename(kept, data);
    }
    _phone = phone;
    // The server gives a new phone the first player from whom it has heard nothing. That shall be the same one again.
    _server.Visit([](LiveWorld& world) { world.Players[GameServer::FirstPlayer].Said.clear(); });
    _game.emplace(GameStart{.Level = level, .Data = _folder / std::string(1, phone), .Files = _server.Settings()});
    _game->Run(2);
    _game->RunUntilSceneIsOpen();
    CollectionWorld::Arrive();
    _game->RunUntil([] { return Season().State() >= CollectionState::WaitingForTutorial; });
    if (_coins == 0) _coins = InventoryService::Instance().Coins();
    Season().SawStartDialog();
    _game->Run(1);
  }

  const FreshFolder _folder;
  GameServer _server;
  std::optional<HeadlessGame> _game;
  char _phone = '1';
  int _coins = 0;
};

TEST(AlbumOnTwoPhones, EachSetIsPaidOnce) {
  for (const char* words : {"C2S",          // the prize does not wait on the old phone
                            "CS-21S",       // he only looks at the other phone
                            "CS2SC1S2S",    // each phone goes on where the other was
                            "S-C2CS1S",     // both phones complete the same set, one of them offline
                            "S-CC2C1S"}) {  // what a phone has won offline gives way
    AlbumStory story;
    for (const char* word = words; *word; ++word) story.Do(*word);
    EXPECT_EQ(story.UnpaidCoins(), 0) << words;
  }
}
}  // namespace
}  // namespace game
