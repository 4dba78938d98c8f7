// What holds for every table: rows come back as they were stored, and files of earlier versions open.
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/resource.h>

#include "tests/database/AllTables.h"
#include "tests/database/TableTest.h"
#include "tests/support/World.h"

using namespace game;
using testing::ElementsAre;

namespace {
struct TablesTest : testing::Test {
  World Game;
  DatabaseService Database{Game.Folder() / "test.lvl"};
};

// All rows as texts, with commas between their values.
std::vector<std::string> Rows(DatabaseService& database, const std::string& query) {
  std::vector<std::string> rows;
  database.ExecuteQuery(query, {}, [&](const SqlValues& row) {
    rows.emplace_back();
    // An empty value after others leaves just its comma, so "5,10,0," stands for four values of
    // which the last is empty.
    for (const SqlValue& value : row) rows.back() += (rows.back().empty() ? "" : ",") + SqlText(value);
  });
  return rows;
}
template <class Dao>
void Opens(DatabaseService& database) {
  // Opening is what makes or changes the table. The DAO is not needed after that.
  Dao dao;
  dao.Open(database);
}
}  // namespace

TEST_F(TablesTest, RowsComeBackAsTheyWereStored) {
  Game.IgnoreErrors();  // some columns hold messages, and cannot read the samples
  // The class of each table arrives as the template argument of the lambda. The tables share one
  // database, and ComesBack deletes its row again.
  ForEachTable([this]<class Dao>() { ComesBack<Dao>(Database); });
}
TEST_F(TablesTest, FilesOfEarlierVersionsGetTheirMissingColumns) {
  // Only columns with a DEFAULT are taken away. If the last three have one, the table is opened
  // without one, then two, then three of them, and must have the same columns in the same order
  // each time.
  ForEachTable([this]<class Dao>() { EarlierVersionsOpen<Dao>(Database); });
}

// A phone without space left, until the game ends.
TEST_F(TablesTest, WhatDoesNotFitOnTheDiskWaitsInMemory) {
  // The table as it was before its eighth column, so that opening it must change it while nothing
  // can be written.
  Database.ExecuteUpdate(
      "CREATE TABLE jetpack_meta (id INTEGER NOT NULL PRIMARY KEY, segment INTEGER, progress INTEGER, "
      "last_seen_progress INTEGER, did_lose INTEGER, claim_states INTEGER, sync_state INTEGER)");
  Database.ExecuteUpdate("INSERT INTO jetpack_meta VALUES (7, 1, 20, 0, 0, 0, 0)");
  Game.ExpectError("was not written");
  InboxDao lives;
  JetpackRideMetaDao rides;
  // A write beyond the size limit sends this signal, which would end the process. Ignored, it lets
  // the write fail with an error, as it would on a full disk.
  signal(SIGXFSZ, SIG_IGN);
  rlimit room{};
  getrlimit(RLIMIT_FSIZE, &room);
  // Only the soft limit becomes 0. The hard one keeps its value, since a process without special
  // rights could not raise it again.
  const rlimit none{0, room.rlim_max};
  setrlimit(RLIMIT_FSIZE, &none);
  lives.Open(Database);
  rides.Open(Database);
  lives.AddEntity("a friend", InboxSourceType::TeamHelp, 5);
  const auto ride = rides.FindByPrimaryKey(7);
  ride->LastShownCheckpoint = 3;
  rides.UpdateEntity(ride);
  // The limit holds for each file that the process writes, so it is lifted before the checks
  // report anything.
  setrlimit(RLIMIT_FSIZE, &room);
  // The new row has got its key although its table exists in memory alone.
  EXPECT_EQ(lives.GetAllEntries().at(0)->Id, 1);
  // The last value is the checkpoint, in the column that was added without room.
  EXPECT_EQ(Rows(Database, "SELECT * FROM jetpack_meta"), std::vector<std::string>{"7,1,20,0,0,0,0,3"});

  Database.Destroy();
  // A second service knows only what the file holds. Nothing could be written under the limit, so
  // the row it finds was stored after the limit was lifted.
  DatabaseService next(Game.Folder() / "test.lvl");
  Opens<JetpackRideMetaDao>(next);
  Opens<InboxDao>(next);
  EXPECT_EQ(Rows(next, "SELECT * FROM jetpack_meta"), std::vector<std::string>{"7,1,20,0,0,0,0,3"});
}

// One case of AreTakenOver: a file is made by old statements, opened by a DAO of today, and read
// by a query whose rows must equal `Becomes`.
struct OldFile {
  // Becomes part of the name of the test, so it may hold letters and digits only and must differ
  // from the others.
  const char* Name;
  std::vector<std::string> Made;  // by statements of an earlier version
  // A plain function pointer, so that Opens<Dao> fits for each DAO.
  void (*Open)(DatabaseService&);
  const char* Query;
  std::vector<std::string> Becomes;
  // Parts of the messages that the first opening must log. Most cases expect none and leave it
  // out.
  std::vector<std::string> Errors = {};
};
class OldFiles : public testing::TestWithParam<OldFile> {};

TEST_P(OldFiles, AreTakenOver) {
  World game;
  DatabaseService database(game.Folder() / "old.lvl");
  for (const auto& sql : GetParam().Made) database.ExecuteUpdate(sql);
  for (const auto& error : GetParam().Errors) game.ExpectError(error);
  GetParam().Open(database);
  EXPECT_EQ(Rows(database, GetParam().Query), GetParam().Becomes);
  // The second opening finds a file that is already taken over. It must not add rows twice, drop
  // any, or bring back what the first left out.
  GetParam().Open(database);
  EXPECT_EQ(Rows(database, GetParam().Query), GetParam().Becomes) << "at the next start";
  // These tables were replaced by ones with other names, so they must be gone afterwards. Others,
  // such as duck_race_meta, are changed in place and keep their names.
  const auto left = Rows(database,
                         "SELECT name FROM sqlite_master WHERE name IN ('ab_test', 'star_race_event', "
                         "'duck_race_event', 'star_tournament_meta')");
  EXPECT_THAT(left, testing::IsEmpty());
}

// SQL that inserts `count` rows with the keys 1, 2, 3 and so on.
static std::string ManyRows(const std::string& table, int count, const std::string& otherValues) {
  // The recursion stops at `count`: with 3 it gives 1, 2 and 3. `otherValues` are the same in each
  // row and must fill all columns after the id. Where ten rows are kept, 12 rows leave the ids 3
  // to 12 and 14 leave 5 to 14.
  return fmt::format(
      "WITH RECURSIVE n(id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM n WHERE id < {}) "
      "INSERT INTO {} SELECT id, {} FROM n",
      count, table, otherValues);
}
// Only the newest row decides. In the first case row 5 has state 3, so its progress of 40 becomes
// both the progress and the last synced one, and its reward counts as claimed. In the second case
// row 5 has state 1, so nothing is taken over, though row 4 has state 3.
constexpr auto OldTournament =
    "CREATE TABLE star_tournament_meta (id INTEGER NOT NULL PRIMARY KEY, progress INTEGER, win_streak INTEGER, "
    "rank INTEGER, state INTEGER, group_id INTEGER, sync_id INTEGER)";
// The key was a number of its own here, while the new table uses abId. Rows 1 and 2 share the id
// 12, and the later one wins. The rows with the id 'x' and with the key ABTest_Gone do not come
// over, and the errors name their keys.
constexpr auto OldTests =
    "CREATE TABLE ab_test (id INTEGER PRIMARY KEY, abId TEXT, abKey TEXT, abName TEXT, abHash TEXT, "
    "abData TEXT)";
// The two flags of a level become bits, 1 for welcome back and 2 for the shop, so a level with
// both gets 3. Events without a version get 0. Where an earlier copy was cut short, the new table
// already has event 2 with version 6. That row stays, and only event 1 is fetched from the old
// table.
INSTANTIATE_TEST_SUITE_P(
    , OldFiles,
    testing::Values(
        OldFile{
            "LevelsKnowTheirReasonsAsBits",
            {"CREATE TABLE level_extra_duration (id INTEGER NOT NULL PRIMARY KEY, extra_time_in_seconds INTEGER NOT "
             "NULL, is_modified_by_welcome_back INTEGER NOT NULL, is_modified_by_shop_purchase INTEGER NOT NULL)",
             "INSERT INTO level_extra_duration VALUES (7, 20, 1, 1), (8, 20, 0, 1), (9, 20, 1, 0)"},
            Opens<LevelModificationDao>,
            "SELECT id, extra_duration_ratio, modifier_types, min_level_duration, max_item_count FROM "
            "level_extra_duration",
            {"7,0,3,105,402", "8,0,2,105,402", "9,0,1,105,402"}},
        OldFile{
            "EventsWithoutVersion",
            {"CREATE TABLE star_race_event (id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER, finish_time INTEGER, "
             "seen_state INTEGER, event_data TEXT)",
             ManyRows("star_race_event", 12, "100, 200, 2, 'data'")},
            Opens<RiriDudaEventDao>,
            "SELECT MIN(id), COUNT(*), start_time, finish_time, version, seen_state, event_data FROM event_star_race",
            {"3,10,100,200,0,2,data"}},
        OldFile{
            "EventsWithOtherColumnsWhoseCopyWasCutShort",
            {"CREATE TABLE duck_race_event (id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER, end_time INTEGER, "
             "version INTEGER, seen_state INTEGER, data TEXT)",
             "INSERT INTO duck_race_event VALUES (1, 100, 200, 5, 2, 'data'), (2, 300, 400, 5, 1, 'more')",
             "CREATE TABLE event_duck_race (id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time "
             "INTEGER NOT NULL,version INTEGER NOT NULL,seen_state INTEGER NOT NULL,event_data TEXT DEFAULT NULL)",
             "INSERT INTO event_duck_race VALUES (2, 300, 400, 6, 2, 'newer')"},
            Opens<DuckRaceEventDao>,
            "SELECT * FROM event_duck_race",
            {"1,100,200,5,2,data", "2,300,400,6,2,newer"}},
        OldFile{
            "RacesKeepTheTenNewest",
            {"CREATE TABLE duck_race_meta (id INTEGER NOT NULL PRIMARY KEY, try_count INTEGER, try_start_time INTEGER, "
             "try_end_time INTEGER, start_level INTEGER, stage INTEGER, state INTEGER, sync INTEGER, max_step "
             "INTEGER, progress INTEGER, last_pass_time INTEGER)",
             ManyRows("duck_race_meta", 14, "1, 2, 3, 4, 5, 1, 0, 8, 9, 10")},
            Opens<DuckRaceMetaDao>,
            "SELECT MIN(id), COUNT(*), win_count, stage_reward_data FROM duck_race_meta",
            {"5,10,0,"}},
        OldFile{
            "AFinishedTournament",
            {OldTournament, "INSERT INTO star_tournament_meta VALUES (4, 30, 2, 6, 2, 77, 1), (5, 40, 3, 7, 3, 88, 1)"},
            Opens<HelmetRushMetaDao>,
            "SELECT id, helmet_progress, last_synced_progress, rank, group_id, is_joined_to_challenge, "
            "is_rank_reward_claimed, has_seen_info_dialog FROM helmet_rush_meta",
            {"5,40,40,7,88,1,1,0"}},
        OldFile{
            "ATournamentThatWasNotJoined",
            {OldTournament, "INSERT INTO star_tournament_meta VALUES (4, 30, 2, 6, 3, 77, 1), (5, 40, 3, 7, 1, 88, 1)"},
            Opens<HelmetRushMetaDao>,
            "SELECT id FROM helmet_rush_meta",
            {}},
        OldFile{
            "TestsByKeys",
            {OldTests,
             "INSERT INTO ab_test VALUES (1, '12', 'ABTest_Shop', 'old', 'h1', 'd1'), (2, '12', 'ABTest_Shop', 'new', "
             "'h2', 'd2'), (3, 'x', 'ABTest_Shop', '', '', ''), (4, '13', 'ABTest_Gone', '', '', ''), (5, '14', "
             "'EarlyABTest_CoinFreeEgo', 'early', 'h3', NULL)"},
            Opens<AbTestDao>,
            "SELECT id, abType, abName, abHash, didSendStartEvt FROM ab_test_v2",
            {"12,shop,new,h2,0", "14,early-ab-coin-free-ego,early,h3,0"},
            {"AbTestKey: ABTest_Shop", "AbTestKey: ABTest_Gone"}}),
    [](const auto& info) { return info.param.Name; });
