// Levels that the server has made for this player, from its offer to the board.
#include <getDynamicLevelsMessage.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "levels/data/FileService.h"
#include "levels/data/LevelDataService.h"
#include "levels/dynamic/DynamicLevelDownloadService.h"
#include "levels/dynamic/DynamicLevelFileService.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/dynamic/GetDynamicLevelsConfigCommand.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "system/FocusService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/levels/dynamic/Bundles.h"
#include "tests/support/LiveServer.h"

namespace game {
namespace {
// Puts one offer together as the server would send it. The order of the levels matters: the first
// entry belongs to the first level in the bundle, the second to the second, whatever number the
// level itself carries.
DynamicLevelUrlConfigData Announce(const std::string& url, std::vector<DynamicLevelEntity> levels) {
  return {url, "request 7", std::move(levels)};
}

// A server with bundles, and a player at level 40.
struct DynamicLevels : testing::Test {
  // The body of the constructor runs after Server and World have been built, so the level is set
  // for the player of this test's world.
  DynamicLevels() { InventoryService::Instance().SetCurrentLevel(40); }

  // Hands over the offers as if the reply had just come, then lets the world run so that bundles
  // are fetched, read and stored before the test looks. The offers are gone through together in
  // one call, as a single reply may name several bundles.
  void Download(std::vector<DynamicLevelUrlConfigData> configs) {
    DynamicLevelDownloadService::Instance().OnDynamicLevelConfigReplyReceived(std::move(configs));
    World.Run(1);
  }
  // Number and hash of all that is stored.
  static std::string Stored() {
    // Gives one text such as "40:d 41:e " with a space after each row, and an empty text when
    // nothing is stored. The tests compare it whole, so a row too many shows up as well as a
    // missing one.
    std::string text;
    for (const auto& row : DynamicLevelDao::Instance().GetAllEntries())
      text += fmt::format("{}:{} ", row->Id, row->Hash);
    return text;
  }

  GameServer Server;
  // World takes its settings from Server, so Server has to be declared first. For the same reason
  // the world is torn down first, while its server still answers.
  LevelWorld World{Server.Settings()};
};
}  // namespace

TEST_F(DynamicLevels, TakeThePlaceOfShippedOnes) {
  Server.ShowPage("/high", {.Body = MakeBundle({MakeDynamicLevel(90), MakeDynamicLevel(91)})});
  // The number in a level is that of its design, whichever level it replaces.
  Server.ShowPage("/low", {.Body = MakeBundle({MakeDynamicLevel(2304, "mine"), MakeDynamicLevel(41)})});
  // A bundle with fewer levels than announced is used as well.
  Download({Announce(Server.Url() + "high", {{90, "a"}, {91, "b"}, {92, "c"}}),
            Announce(Server.Url() + "low", {{40, "d"}, {41, "e"}}), Announce(Server.Url() + "old", {{30, "f"}})});
  // Three bundles are offered but two are fetched. The third holds only level 30, and the player
  // is at 40. The order of the two requests is left open.
  EXPECT_THAT(Server.AskedPages(), testing::UnorderedElementsAre("GET /low", "GET /high"))
      << "nobody plays level 30 again";
  // The first offer names 90, 91 and 92, but its bundle has two levels, so they are paired from
  // the front and 92 gets no row. The hashes are those of the offer, and the rows come by number
  // although the higher bundle was offered first.
  EXPECT_EQ(Stored(), "40:d 41:e 90:a 91:b ");

  auto& service = LevelDataService::Instance();
  ASSERT_TRUE(service.LoadLevel(40, true));
  // This design carries the number 2304, yet it is the first in its bundle and 40 is the first
  // number offered, so it is stored and loaded as level 40.
  EXPECT_EQ(service.LevelData()->name(), "mine");
  // Loading also notes the hash of what was loaded. From here on level 40 counts as begun, which
  // is what the next offers run into.
  EXPECT_EQ(UserPropertiesDao::Instance().LastLoadedLevelHash(), "d");

  // The player's current level stays as it is, unless the server insists.
  Server.ShowPage("/low", {.Body = MakeBundle({MakeDynamicLevel(40, "newer")})});
  // The hash differs from the stored one, so it is not refused for being the same. It is refused
  // because the player is in this level.
  Download({Announce(Server.Url() + "low", {{40, "g"}})});
  EXPECT_EQ(Stored(), "40:d 41:e 90:a 91:b ");
  // The fields after the hash are priority, force and introduction. With force set the same offer
  // replaces the level that is being played.
  Download({Announce(Server.Url() + "low", {{40, "g", 0, true}})});
  ASSERT_TRUE(service.LoadLevel(40, true));
  EXPECT_EQ(service.LevelData()->name(), "newer");
}

// Sends an offer of 150 levels through the command, from the bytes of the reply to the stored
// rows, where the other tests start with offers that are already parsed.
TEST_F(DynamicLevels, MayBeMoreThanWaitForTheirFilesAtATime) {
  pb::GetDynamicLevelsResponseMessage answer;
  auto& bundle = *answer.add_levels();
  bundle.set_url(Server.Url() + "many");
  // Number, hash, priority and the two flags are separate lists in the message, so each level
  // needs one entry in every list to keep them in step. The loop runs from 50 to 199.
  for (int level = 50; level < 200; ++level) {
    bundle.add_level(level);
    bundle.add_hash("a");
    bundle.add_priority(0);
    bundle.add_isforced(false);
    bundle.add_isintro(false);
  }
  Server.ShowPage("/many", {.Body = MakeBundle({MakeDynamicLevel(50)})});
  World.Root().Add<FocusService>();
  GetDynamicLevelsConfigCommand command(40, "", 0, 0, "Win");
  // The reply has to be parsed before OnSuccess, which works on what was parsed here.
  ASSERT_TRUE(command.PopulateReply(answer.SerializeAsString()));
  command.OnSuccess();
  World.Run(1);
  // The bundle has one level for 150 numbers. It goes to 50, the first of them, and the other 149
  // leave no row behind.
  EXPECT_EQ(Stored(), "50:a ");
}

// A bundle that can't be used must store nothing at all. An offer that fails on one round must not
// hinder those that follow in the same world.
TEST_F(DynamicLevels, AreLeftWhereTheyCannotComeOrBeRead) {
  Server.ShowPage("/broken", {.Body = "no bundle"});
  // Two levels for one announced number are refused as a whole, since nothing tells what the
  // second one is for. Fewer levels than numbers are accepted, as the first test shows.
  Server.ShowPage("/more", {.Body = MakeBundle({MakeDynamicLevel(50), MakeDynamicLevel(51)})});
  for (const auto& [url, error] : {std::pair(Server.Url() + "broken", "is no level bundle"),
                                   {Server.Url() + "more", "holds 2 levels in place of 1"},
                                   {"http://levels.example/bundle", "by https only"},
                                   {"file:///etc/passwd", "by https only"}}) {
    // The error has to be announced before the download that causes it.
    World.ExpectError(error);
    Download({Announce(url, {{50, "a"}})});
  }
  // The server has no such page. That is treated as a bundle that did not come, and no error is
  // announced for it here.
  Download({Announce(Server.Url() + "gone", {{50, "a"}})});
  EXPECT_EQ(Stored(), "");
}

// Both players get the same level number from the same page, so only the player can tell the two
// stored levels apart.
TEST_F(DynamicLevels, BelongToOnePlayerOfTheDevice) {
  for (const auto& [player, name] : {std::pair(1, "his"), {2, "hers"}}) {
    UserService::SetUser(player);
    // The level is set again after each change of player, because it belongs to the player who is
    // active at that moment.
    InventoryService::Instance().SetCurrentLevel(40);
    Server.ShowPage("/tuned", {.Body = MakeBundle({MakeDynamicLevel(40, name)})});
    Download({Announce(Server.Url() + "tuned", {{40, name}})});
  }
  UserService::SetUser(1);
  ASSERT_TRUE(LevelDataService::Instance().LoadLevel(40, true));
  // "hers" was stored last under the same number. If rows or files were shared, it would have
  // replaced "his" by now.
  EXPECT_EQ(LevelDataService::Instance().LevelData()->name(), "his");
}

// The row is written directly and the file is put one folder above the present one, so nothing
// here passes through a download. Both loading and deleting have to look in the old place too.
TEST_F(DynamicLevels, StayWhereAnEarlierVersionHasPutThem) {
  DynamicLevelDao::Instance().InsertEntity(std::make_shared<DynamicLevelEntity>(40, "old"));
  const auto file = FileService::GetDynamicLevelsFolder().parent_path() / "Level0040.lvl";
  WriteFile(file, MakeDynamicLevel(40, "old one").SerializeAsString());
  ASSERT_TRUE(LevelDataService::Instance().LoadLevel(40, true));
  EXPECT_EQ(LevelDataService::Instance().LevelData()->name(), "old one");
  DynamicLevelFileService::DeleteLevel(40);
  // If only the present folder were cleaned, the old file would stay and could be found again.
  EXPECT_FALSE(std::filesystem::exists(file));
}

// Ten introductions, 20 to 29, are followed by the plain levels 34 and 35. Introductions stay
// after the player has passed their numbers, plain levels go.
TEST_F(DynamicLevels, GoWhenThePlayerHasPassedThem) {
  std::vector<DynamicLevel> levels;
  std::vector<DynamicLevelEntity> offered;
  for (const int number : {20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 34, 35}) {
    levels.push_back(MakeDynamicLevel(number));
    offered.push_back({number, "a", 0, false, number < 30});
  }
  Server.ShowPage("/levels", {.Body = MakeBundle(levels)});
  // At level 10 all twelve are still ahead, so all of them are accepted. The player is moved on to
  // 40 only after they have been stored.
  InventoryService::Instance().SetCurrentLevel(10);
  Download({Announce(Server.Url() + "levels", offered)});
  InventoryService::Instance().SetCurrentLevel(40);
  DynamicLevelFileService::OnMainSceneInitialize();
  // Twelve rows less one: 34 has gone, and 35, though passed as well, is still there after this
  // one call. The ten introductions come before 34 by number, so the clean-up has to get past
  // them.
  EXPECT_EQ(DynamicLevelDao::Instance().GetAllEntries().size(), 11u) << "ten that stay must not keep the next one";
  EXPECT_FALSE(DynamicLevelDao::Instance().FindByPrimaryKey(34));
  // Row and file have to go together.
  EXPECT_FALSE(std::filesystem::exists(FileService::GetDynamicLevelsFolder() / "Level0034.lvl"));
}

// Asks for the decision alone, without a server or files. The fields of an offer are number, hash,
// priority, force and introduction, and those left out are zero or false.
TEST_F(DynamicLevels, AreWeighedAgainstWhatThePlayerHas) {
  DynamicLevelDao::Instance().InsertEntity(std::make_shared<DynamicLevelEntity>(60, "old", 5));
  auto& player = UserPropertiesDao::Instance();
  player.LastLoadedLevel.Set(40);
  player.LastLoadedLevelIntroductionMapping.Set(25);
  const auto isTaken = [](DynamicLevelEntity offered) {
    return DynamicLevelService::CheckIfDynamicLevelShouldBeWritten(offered).ShouldWrite;
  };
  // An equal hash settles it, even though priority 9 is above the stored 5.
  EXPECT_FALSE(isTaken({60, "old", 9})) << "the same";
  // With a new hash the priority decides: 4 is below the stored 5 and is refused, while an equal 5
  // is enough.
  EXPECT_FALSE(isTaken({60, "new", 4}));
  EXPECT_TRUE(isTaken({60, "new", 5}));
  // Force does not help a plain offer for 25, but the same offer marked as an introduction is
  // taken.
  EXPECT_FALSE(isTaken({25, "a", 0, true, false})) << "it is played as an introduction";
  EXPECT_TRUE(isTaken({25, "a", 0, true, true}));
  EXPECT_FALSE(isTaken({40, "a"})) << "it is played";
  EXPECT_TRUE(isTaken({40, "a", 0, true}));
  // A passed level can't be forced in. As an introduction it is welcome without force, since
  // introductions are not tied to the player's place.
  EXPECT_FALSE(isTaken({39, "a", 0, true}));
  EXPECT_TRUE(isTaken({39, "a", 0, false, true}));
  player.LastLoadedLevel.Set(39);
  // The same offer for 40 was refused above. Only the last loaded level has changed, so that is
  // what it depends on.
  EXPECT_TRUE(isTaken({40, "a"})) << "it is the next one";
}

// A level that was lost must look the same on the next try, even if a dynamic one has arrived in
// the meantime.
TEST_F(DynamicLevels, AreTriedAgainAsTheyWere) {
  auto& levels = DynamicLevelDao::Instance();
  levels.InsertEntity(std::make_shared<DynamicLevelEntity>(40, "new"));
  levels.InsertEntity(std::make_shared<DynamicLevelEntity>(25, "intro", 0, false, true));
  auto& player = UserPropertiesDao::Instance();
  const auto isPlayed = [](int number, bool isIntro) {
    return DynamicLevelService::ShouldLoadDynamicLevelForLevel(40, number, isIntro);
  };
  // A stored row is used only for the purpose it was sent for: 40 is a plain level and 25 an
  // introduction, and neither stands in for the other.
  EXPECT_TRUE(isPlayed(40, false));
  EXPECT_FALSE(isPlayed(40, true));
  EXPECT_FALSE(isPlayed(25, false));
  EXPECT_TRUE(isPlayed(25, true));
  player.LastLoadedLevel.Set(40);
  // Level 40 has been loaded, and no hash of a dynamic level was noted with it, so it was the
  // shipped one that he played.
  EXPECT_FALSE(isPlayed(40, false)) << "he has lost the shipped one";
  // Only the force flag differs from the row before, and it outweighs the wish to keep the level
  // the same.
  levels.UpdateEntity(std::make_shared<DynamicLevelEntity>(40, "new", 0, true));
  EXPECT_TRUE(isPlayed(40, false));
}

// One way to spoil a sound level: the name of the test, a part of the message expected for it, and
// the change itself. Each change breaks a single rule, so that no other message can come first.
struct WrongLevel {
  const char *Name, *Fault;
  std::function<void(DynamicLevel&)> Spoil;
};
class ADownloadedLevel : public testing::TestWithParam<WrongLevel> {};

// A spoilt level must not take its neighbour with it. The reader leaves it out and names its
// fault, and level 51 keeps its own number although the entry before it has dropped out.
TEST_P(ADownloadedLevel, KeepsTheRulesOfShippedOnes) {
  DynamicLevel wrong = MakeDynamicLevel(50);
  GetParam().Spoil(wrong);
  const auto content =
      LevelBundleContent::Read(Announce("", {{50, "a"}, {51, "b"}}), MakeBundle({wrong, MakeDynamicLevel(51)}), false);
  ASSERT_EQ(content.Levels.size(), 1u) << "the other one is sound";
  EXPECT_EQ(content.Levels[0].Entry.Id, 51);
  EXPECT_THAT(content.Faults, testing::ElementsAre(testing::HasSubstr(GetParam().Fault)));
}
// The numbers are chosen to break just one rule. A room of 2,000,000,001 can be divided by three,
// so it passes the rule of whole matches and fails by its size alone; 7 is small enough but leaves
// one over.
INSTANTIATE_TEST_SUITE_P(
    , ADownloadedLevel,
    testing::Values(
        WrongLevel{"NoVariant", "no variant", [](auto& level) { level.clear_variants(); }},
        WrongLevel{"NoEnd", "last variant", [](auto& level) { level.mutable_variants(1)->set_ease(3); }},
        WrongLevel{"OddRoom", "whole matches", [](auto& level) { level.mutable_base()->set_boardmaxsizes(0, 7); }},
        WrongLevel{"TooMuch", "more than",
                   [](auto& level) { level.mutable_base()->set_boardmaxsizes(0, 2'000'000'001); }},
        WrongLevel{"TooWide", "too many entries",
                   [](auto& level) {
                     // Threes are whole matches, so it is the thirty additional entries that are
                     // wrong and not what they hold.
                     for (int i = 0; i < 30; ++i) level.mutable_base()->add_boardmaxsizes(3);
                   }},
        WrongLevel{"NoTime", "no time", [](auto& level) { level.mutable_variants(0)->set_duration(0); }},
        WrongLevel{"TooShort", "no time", [](auto& level) { level.mutable_variants(0)->set_duration(2); }},
        WrongLevel{"Endless", "too long", [](auto& level) { level.mutable_variants(0)->set_duration(2'147'483'647); }},
        WrongLevel{"LongName", "name is too long",
                   [](auto& level) { level.mutable_variants(0)->set_name(std::string(900'000, 'x')); }},
        WrongLevel{"SuperBallAsGoal", "can be matched",
                   [](auto& level) { level.mutable_variants(0)->mutable_goals(0)->set_itemtype(20'000); }},
        WrongLevel{"NoMatch", "whole number",
                   [](auto& level) { level.mutable_variants(0)->mutable_goals(0)->set_count(2); }},
        WrongLevel{"NoSeed", "No seeds",
                   [](auto& level) { level.mutable_variants(1)->add_seedrules()->set_startfailno(1); }}),
    [](const auto& info) { return info.param.Name; });

TEST(LevelBundles, MayBeZipped) {
  World world;
  const std::string bytes = Zipped(MakeBundle({MakeDynamicLevel(50)}), world.Folder());
  EXPECT_EQ(LevelBundleContent::Read(Announce("", {{50, "a"}}), bytes, true).Levels.size(), 1u);
  // A bundle that has been cut off can't be unpacked, so there is no single level to blame. The
  // whole read throws instead of listing a fault.
  EXPECT_THROW(LevelBundleContent::Read(Announce("", {{50, "a"}}), bytes.substr(0, 90), true), std::runtime_error);
}

// Goes the whole way with the live server: a win makes the game ask for levels, and what comes
// back is what the player meets next.
TEST(ALevelOfTheServer, IsPlayedAfterTheNextWin) {
  LiveServer server;
  LevelGame game({.Level = 45, .Files = server.Settings()}, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}});
  game.TapAll("aaa");
  game.RunUntil([] { return GameManager::Instance().State() == GameState::Won; }, 5);
  // The request goes out with the win. The answer and the bundle need this time to arrive before
  // the level is loaded.
  game.Run(2);
  const auto asked = server.Said<pb::GetDynamicLevelsMessage>(pb::GET_DYNAMIC_LEVELS_MSG);
  EXPECT_EQ(asked.level(), 45);
  EXPECT_EQ(asked.levelname(), "of a test");
  EXPECT_EQ(asked.triggerreason(), "Win");
  // No number is given here. The win has moved the player on from 45, so the current level is the
  // one that was just sent.
  ASSERT_TRUE(LevelDataService::Instance().LoadCurrentLevel());
  EXPECT_EQ(LevelDataService::Instance().LevelData()->name(), "46_1_finery");
}
}  // namespace game
