/*
 * Checks how a DatabaseService keeps transactions whole, what it does when the disk has no room,
 * and what its checksum covers. Most tests add numbers to a table with one column and read them
 * back in the order of insertion. A FullDisk takes the room away for as long as it lives, so its
 * block marks when writes have to wait in memory. Beside the databases lies a file named reserve,
 * which is given up when room runs out and made again later.
 */
#include "database/DatabaseService.h"

#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "tests/support/Kills.h"
#include "tests/support/World.h"

using namespace game;
using testing::ElementsAre;

namespace {
struct DatabaseServiceTest : testing::Test {
  std::vector<int64_t> Numbers() {
    std::vector<int64_t> numbers;
    // Without ORDER BY, SQLite walks this table by its row ids, which here is the order in which
    // the numbers were added.
    Database.ExecuteQuery("SELECT a FROM t", {}, [&](SqlValues& row) { numbers.push_back(SqlInteger(row[0])); });
    return numbers;
  }
  void Add(int64_t number) { Database.ExecuteUpdate("INSERT INTO t VALUES (?)", {number}); }
  void SetUp() override { Database.ExecuteUpdate("CREATE TABLE t (a)"); }

  World Game;
  // Needs the folder of the world, so it must be declared after it. It is also closed before the
  // world goes.
  DatabaseService Database{Game.Folder() / "test.lvl"};
};

TEST_F(DatabaseServiceTest, WritesThatBelongTogetherAreAllThereOrNone) {
  const auto changeMind = [&] {
    Add(2);
    throw std::runtime_error("changed my mind");
  };
  const auto fail = [&] {
    Add(4);
    Database.ExecuteUpdate("INSERT INTO nowhere VALUES (1)");
  };
  EXPECT_TRUE(Database.Write([&] { Add(1); }));
  EXPECT_THROW(Database.Write(changeMind), std::runtime_error);
  // The inner failure is caught inside the outer write, so it takes back the 4 alone. 3 and 5
  // belong to the outer write and stay.
  Database.Write([&] {
    Add(3);
    EXPECT_THROW(Database.Write(fail), std::exception);
    Add(5);
  });
  EXPECT_THAT(Numbers(), ElementsAre(1, 3, 5));
}

TEST_F(DatabaseServiceTest, ASecondTransactionIsRefused) {
  std::vector<std::string> warnings;
  const auto listening = Log::Listen([&](LogKind kind, std::string_view line) {
    if (kind == LogKind::Warning) warnings.emplace_back(line);
  });
  // Each of the three misuses gives one warning and changes nothing: a commit without a
  // transaction, a second begin, and a second rollback. The first rollback still undoes the 1, so
  // the second begin has not ended the open transaction.
  Database.CommitTransaction();
  Database.BeginTransaction();
  Add(1);
  Database.BeginTransaction();
  Database.RollbackTransaction();
  Database.RollbackTransaction();
  EXPECT_THAT(Numbers(), ElementsAre());
  EXPECT_THAT(warnings, ElementsAre(testing::HasSubstr("Commit failed, there are no active transactions!"),
                                    testing::HasSubstr("Transaction can not be created, active transaction exist!"),
                                    testing::HasSubstr("Rollback failed, there are no active transactions!")));
}

// As on a phone without room: the game goes on, and all is kept with the first write that succeeds.
TEST_F(DatabaseServiceTest, AFullDiskTearsNothingApart) {
  // This row is on the disk before the room runs out, so each copy of the file must have at least
  // it.
  Add(1);
  {
    const FullDisk full;
    Game.ExpectError("test.lvl was not written");
    Database.Write([&] {
      Add(2);
      Database.Write([&] { Add(3); });
    });
    const auto changeMind = [&] {
      Add(4);
      throw std::runtime_error("changed my mind");
    };
    // A write that fails is undone in memory too, so the 4 is missing below.
    EXPECT_THROW(Database.Write(changeMind), std::runtime_error);
    Database.ExecuteUpdate("CREATE TABLE later (id INTEGER PRIMARY KEY AUTOINCREMENT, b)");
    EXPECT_THAT(Numbers(), ElementsAre(1, 2, 3));
  }
  const Kills kills(Game.Folder(), [&] {
    // The first write with room again also brings what has waited. LastId must still tell the id
    // of this row and not one from the rows stored along with it.
    Database.ExecuteUpdate("INSERT INTO later VALUES (7, 0)");
    EXPECT_EQ(Database.LastId(), 7);
  });
  int whole = 0;
  kills.ForEach("test.lvl", [&](DatabaseService& database) {
    const bool isThere = database.TableExists("later");
    // Either the waiting writes are all there, 1 + 2 + 3 = 6, or none of them is and the sum is 1.
    // Any other sum would be a torn file.
    EXPECT_EQ(SqlInteger(database.ExecuteObjectQuery("SELECT SUM(a) FROM t")), isThere ? 6 : 1);
    if (isThere) EXPECT_EQ(SqlInteger(database.ExecuteObjectQuery("SELECT id FROM later")), 7);
    whole += isThere;
  });
  // Both outcomes must occur among the kills, or the loop would have tested just one of them.
  EXPECT_GT(whole, 0);
  EXPECT_LT(whole, kills.Count());
}

TEST_F(DatabaseServiceTest, AFullDiskFirstCostsTheReserve) {
  Add(1);
  const FullDisk full(1'000'000);
  const auto addTwo = [&] {
    Add(2);
    Add(3);
  };
  EXPECT_TRUE(Database.Write(addTwo)) << "it is on the disk";
  EXPECT_THAT(Numbers(), ElementsAre(1, 2, 3));
  EXPECT_FALSE(std::filesystem::exists(Game.Folder() / "reserve"));
}

// Otherwise the log alone would use up the reserve of a full disk.
TEST_F(DatabaseServiceTest, ALongEveningNeedsLessThanTheReserve) {
  // Each of these is a transaction of its own. At SQLite's usual page size of 4096 bytes, a log
  // that only grew would pass 4 MB.
  for (int i = 0; i < 1000; ++i) Add(i);
  EXPECT_LT(std::filesystem::file_size(Game.Folder() / "test.lvl-wal"),
            std::filesystem::file_size(Game.Folder() / "reserve") * 2 / 3);
}

TEST_F(DatabaseServiceTest, AReserveIsMadeAnewWhenThereIsRoomAgain) {
  const auto reserve = Game.Folder() / "reserve";
  const auto play = [&] {
    for (int i = 0; i < 200; ++i) Add(i);
  };
  {
    const FullDisk full;
    Game.ExpectError("test.lvl was not written");
    play();
    EXPECT_FALSE(std::filesystem::exists(reserve)) << "what waits in memory comes first";
  }
  // No call asks for the reserve. It comes back in the course of ordinary writes once the waiting
  // ones are stored.
  play();
  EXPECT_GT(std::filesystem::file_size(reserve), 1'000'000);
}

TEST_F(DatabaseServiceTest, WhatWaitsInMemoryGetsTheReserveOfAnotherFile) {
  {
    const FullDisk full;
    Game.ExpectError("test.lvl was not written");
    Add(1);
  }
  // Opening another database in the same folder fills the reserve again, while the 1 still waits
  // in the memory of the first. When the disk is full once more, that reserve has to do for both
  // the 1 and the 2.
  const DatabaseService other(Game.Folder() / "other.lvl");
  const FullDisk full(1'000'000);
  Add(2);
  EXPECT_TRUE(Database.IsAllStored());
}

TEST_F(DatabaseServiceTest, AReserveThatAKillHasLeftEmptyIsFilled) {
  const auto reserve = Game.Folder() / "reserve";
  // The file is there but holds nothing, so looking whether it exists would not be enough.
  std::filesystem::resize_file(reserve, 0);
  const DatabaseService next(Game.Folder() / "next.lvl");
  EXPECT_GT(std::filesystem::file_size(reserve), 1'000'000);
}

TEST_F(DatabaseServiceTest, ANewFileWaitsForRoom) {
  const auto file = Game.Folder() / "new.lvl";
  {
    // Optional, so that the room can return before `fresh` is closed. By the order of declaration
    // alone, `fresh` would go first and still find the disk full.
    std::optional<FullDisk> full(std::in_place);
    Game.ExpectError("new.lvl was not written");
    DatabaseService fresh(file);
    fresh.ExecuteUpdate("CREATE TABLE t (a)");
    full.reset();
  }
  EXPECT_TRUE(DatabaseService(file).TableExists("t")) << "the end of the game is the last chance";
}

TEST_F(DatabaseServiceTest, WhereNothingCanBeWrittenTheGameGoesOnInMemory) {
  WriteFile(Game.Folder() / "disk", "no folder");
  Game.ExpectError("cannot be written, so what happens now is forgotten at the end");
  DatabaseService memory(Game.Folder() / "disk" / "test.lvl");
  memory.ExecuteUpdate("CREATE TABLE t (a)");
  EXPECT_TRUE(memory.TableExists("t"));
  // Even a write that does nothing answers false, since true means that it is on the disk.
  EXPECT_FALSE(memory.Write([] {})) << "nobody may be sold what is forgotten";
}

TEST_F(DatabaseServiceTest, TheChecksumSeesTheFirst25Rows) {
  const std::string empty = Database.GetTableChecksum("t");
  for (int i = 0; i < 26; ++i) Add(i);
  const std::string full = Database.GetTableChecksum("t");
  EXPECT_EQ(full.size(), 64u);
  EXPECT_NE(full, empty);
  // The numbers 0 to 25 make 26 rows. The one with 25 is the last and lies outside the checksum,
  // while the one with 24 is the 25th and counts.
  Database.ExecuteUpdate("UPDATE t SET a=100 WHERE a=25");
  EXPECT_EQ(Database.GetTableChecksum("t"), full);
  Database.ExecuteUpdate("UPDATE t SET a=100 WHERE a=24");
  EXPECT_NE(Database.GetTableChecksum("t"), full);
}
}  // namespace
