// A phone ends a game whenever it likes. Here a process that writes is killed again and again.
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <random>

#include "database/dao/InboxDao.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/events/DuckRaceMetaDao.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/LongRuns.h"

using namespace game;

namespace {
// Writes one round after another. `kept` is the last one that is safely on the disk.
void Play(const std::filesystem::path& file, std::atomic<int64_t>& kept) {
  const auto database = DatabaseService::OpenChecked(file);
  InventoryDao inventory;
  InboxDao inbox;
  DuckRaceMetaDao race;  // the file has its table from an earlier version
  inventory.Open(*database);
  inbox.Open(*database);
  race.Open(*database);
  // The coins are stored last in each round, so their amount tells where a killed process has to
  // go on.
  for (int64_t round = inventory.GetInventoryLongAmount(InventoryType::Coin) + 1;; ++round) {
    // Two DAOs write to the same database here, so one transaction holds both. A kill between the
    // star and the level must leave neither, nor the inbox entry.
    inventory.Write([&] {
      inventory.SetItemAmount(InventoryType::Star, round, false);
      inbox.AddEntity("a friend", InboxSourceType::TeamHelp, round);
      inventory.SetItemAmount(InventoryType::Level, round, false);
    });
    inventory.SetItemAmount(InventoryType::Coin, round, false);
    // Set after the write has returned, so it never runs ahead of the file. It may be one round
    // behind if the kill falls between the two lines.
    kept = round;
  }
}

void MakeOldFile(const std::filesystem::path& file) {
  // Closed at the end of this function, before the test forks, because an SQLite connection must
  // not be carried into a child process.
  DatabaseService database(file);
  database.ExecuteUpdate(
      "CREATE TABLE duck_race_meta (id INTEGER NOT NULL PRIMARY KEY, try_count INTEGER, try_start_time INTEGER, "
      "try_end_time INTEGER, start_level INTEGER, stage INTEGER, state INTEGER, sync INTEGER, max_step INTEGER, "
      "progress INTEGER, last_pass_time INTEGER)");
  database.ExecuteUpdate("INSERT INTO duck_race_meta VALUES (5, 1, 2, 3, 4, 5, 1, 0, 8, 9, 10)");
}
}  // namespace

TEST(KillTest, AKilledProcessLosesNothing) {
  const FreshFolder folder;
  Log::SetConsole(false);
  // Ordinary memory is copied by fork. This page stays common to both processes, so the parent can
  // read what the child wrote last, even after its death.
  void* shared = mmap(nullptr, sizeof(int64_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto& kept = *new (shared) std::atomic<int64_t>;
  std::mt19937 random(SeedOf(1));
  std::filesystem::path file;
  for (int kill = 0, kills = InLongRuns(2000, 100); kill < kills; ++kill) {
    // Each file lives through ten kills: the first may come while its tables are made.
    if (kill % 10 == 0) {
      file = folder / fmt::format("{}.lvl", kill);
      MakeOldFile(file);
      kept = 0;
    }
    const pid_t game = fork();
    if (game == 0) {
      Play(file, kept);
      _exit(1);
    }
    // In microseconds: up to 20 ms at each third kill and up to 5 ms at the others, so that short
    // lives end while the file is being opened.
    usleep(random() % (kill % 3 == 0 ? 20000 : 5000));
    ::kill(game, SIGKILL);
    int status = 0;
    // Waits until the child is gone, so that nobody else has the file open when it is checked.
    waitpid(game, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status)) << "it has not come as far as being killed";

    const auto database = DatabaseService::OpenChecked(file);
    ASSERT_TRUE(database) << "the file is damaged";
    InventoryDao inventory;
    InboxDao inbox;
    DuckRaceMetaDao race;
    inventory.Open(*database);
    inbox.Open(*database);
    race.Open(*database);
    const auto amount = [&](InventoryType type) { return inventory.GetInventoryLongAmount(type); };
    ASSERT_EQ(amount(InventoryType::TimeBooster), 3) << "the first rows come with the table";
    ASSERT_GE(amount(InventoryType::Coin), kept);
    // Without an entry no round has been stored yet, and star and level need not be equal then.
    if (const int lives = inbox.GetCount()) {
      ASSERT_EQ(amount(InventoryType::Star), amount(InventoryType::Level));
      ASSERT_EQ(inbox.GetAllEntriesLimitBy(1)[0]->UserId, amount(InventoryType::Star)) << "of " << lives;
    }
    // The tenth value of the old row, which must outlive the change of its table however often
    // that is interrupted.
    ASSERT_EQ(race.FindByPrimaryKey(5)->Progress, 9);
  }
  munmap(shared, sizeof(int64_t));
}
