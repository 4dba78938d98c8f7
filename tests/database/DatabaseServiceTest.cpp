#include "database/DatabaseService.h"

#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "tests/support/World.h"

using namespace game;
using testing::ElementsAre;

namespace {
struct DatabaseServiceTest : testing::Test {
  std::vector<int64_t> Numbers() {
    std::vector<int64_t> numbers;
    Database.ExecuteQuery("SELECT a FROM t", {}, [&](SqlValues& row) { numbers.push_back(SqlInteger(row[0])); });
    return numbers;
  }
  void Add(int64_t number) { Database.ExecuteUpdate("INSERT INTO t VALUES (?)", {number}); }
  void SetUp() override { Database.ExecuteUpdate("CREATE TABLE t (a)"); }

  World Game;
  DatabaseService Database{Game.Folder() / "test.lvl"};
};

TEST_F(DatabaseServiceTest, WritesThatBelongTogetherAreAllThereOrNone) {
  EXPECT_TRUE(Database.Write([&] { Add(1); }));
  EXPECT_THROW(Database.Write([&] {
    Add(2);
    throw std::runtime_error("changed my mind");
  }),
               std::runtime_error);
  Database.Write([&] {
    Add(3);
    EXPECT_THROW(Database.Write([&] {
      Add(4);
      Database.ExecuteUpdate("INSERT INTO nowhere VALUES (1)");
    }),
                 std::exception);
    Add(5);
  });
  EXPECT_THAT(Numbers(), ElementsAre(1, 3, 5));
}

TEST_F(DatabaseServiceTest, ASecondTransactionIsRefused) {
  std::vector<std::string> warnings;
  const auto listening = Log::Listen([&](LogKind kind, std::string_view line) {
    if (kind == LogKind::Warning) warnings.emplace_back(line);
  });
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

// As on a phone without space left: the game goes on, and writes again when it can.
TEST_F(DatabaseServiceTest, AFullDiskCostsOnlyWhatDidNotFit) {
  const std::string large(20000, 'x');
  const auto limit = [&](int pages) { Database.ExecuteObjectQuery(fmt::format("PRAGMA max_page_count={}", pages)); };
  Add(1);
  limit(4);
  Game.ExpectError("test.lvl was not written");
  EXPECT_FALSE(Database.ExecuteUpdate("INSERT INTO t VALUES (?)", {large}));
  Game.ExpectError("test.lvl was not written");
  EXPECT_FALSE(Database.Write([&] {
    Add(2);
    Database.Write([&] { Database.ExecuteUpdate("INSERT INTO t VALUES (?)", {large}); });
    Add(3);
  }));
  Add(4);
  limit(1000);
  EXPECT_TRUE(Database.ExecuteUpdate("UPDATE t SET a=? WHERE a=1", {large}));
  EXPECT_EQ(SqlText(Database.ExecuteObjectQuery("PRAGMA integrity_check")), "ok");
  EXPECT_THAT(Numbers(), ElementsAre(0, 4));
}

TEST_F(DatabaseServiceTest, WhereNothingCanBeWrittenTheGameGoesOnInMemory) {
  WriteFile(Game.Folder() / "disk", "no folder");
  Game.ExpectError("cannot be written, so what happens now is forgotten at the end");
  DatabaseService memory(Game.Folder() / "disk" / "test.lvl");
  memory.ExecuteUpdate("CREATE TABLE t (a)");
  EXPECT_TRUE(memory.TableExists("t"));
}

TEST_F(DatabaseServiceTest, TheChecksumSeesTheFirst25Rows) {
  const std::string empty = Database.GetTableChecksum("t");
  for (int i = 0; i < 26; ++i) Add(i);
  const std::string full = Database.GetTableChecksum("t");
  EXPECT_EQ(full.size(), 64u);
  EXPECT_NE(full, empty);
  Database.ExecuteUpdate("UPDATE t SET a=100 WHERE a=25");
  EXPECT_EQ(Database.GetTableChecksum("t"), full);
  Database.ExecuteUpdate("UPDATE t SET a=100 WHERE a=24");
  EXPECT_NE(Database.GetTableChecksum("t"), full);
}
}  // namespace
