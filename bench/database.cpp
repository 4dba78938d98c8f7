// How long it takes to store a won level: some thirty rows in ten tables. The plain way runs the same statements
// through SQLite itself. OpenAllTables measures how long the start needs for all tables of a player.
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "tests/database/AllTables.h"

namespace {
using namespace game;

// The player's state in some events changes twice: when the level ends, and when its result has been shown.
template <class... MetaDao>
struct Player {
  explicit Player(const std::filesystem::path& file) : Database(file) {
    Log::SetConsole(false);
    Properties.Open(Database);
    Inventory.Open(Database);
    for (const char* key : Keys) Properties.SetValue(key, 0);
    std::apply([&](auto&... dao) { ((dao.Open(Database), Add(dao)), ...); }, Events);
  }
  template <class Dao>
  static void Add(Dao& dao) {
    const auto row = std::make_shared<typename Dao::Entity>();
    row->Id = 7;
    dao.InsertEntity(row);
  }
  template <class Dao>
  static void Change(Dao& dao) {
    for (int i = 0; i < 2; ++i) dao.UpdateEntity(dao.FindByPrimaryKey(7));
  }
  void WinLevel(int level) {
    for (const char* key : Keys) Properties.SetValue(key, level);
    for (const auto item : Items) Inventory.SetItemAmount(item, level, false);
    std::apply([](auto&... dao) { (Change(dao), ...); }, Events);
  }

  static constexpr const char* Keys[] = {"win_streak",       "try_count",       "fail_count",         "fail_quit_count",
                                         "fail_space_count", "fail_time_count", "last_level_won_time"};
  static constexpr InventoryType Items[] = {InventoryType::Level, InventoryType::Coin, InventoryType::Star,
                                            InventoryType::Life};
  DatabaseService Database;
  UserPropertiesDao Properties;
  InventoryDao Inventory;
  std::tuple<MetaDao...> Events;
};
using PlayerWithEvents = Player<HelmetRushMetaDao, ItemHuntMetaDao, JetpackRideMetaDao, MarathonMetaDao,
                                MissionCenterMetaDao, RivetPassMetaDao, SpaceTripMetaDao, TeamBattleMetaDao>;

void OurLevel(benchmark::State& state) {
  const Folder folder;
  PlayerWithEvents player(folder.Path / "ours.lvl");
  int level = 0;
  for (auto _ : state) player.WinLevel(++level);
}

// The statements of a won level, prepared once.
class PlainLevel {
 public:
  explicit PlainLevel(const std::filesystem::path& file) {
    {
      PlayerWithEvents made(file);
    }
    sqlite3_open(file.c_str(), &_file);
    for (const char* rule : {"locking_mode=EXCLUSIVE", "journal_mode=WAL", "synchronous=NORMAL"})
      sqlite3_exec(_file, (std::string("PRAGMA ") + rule).c_str(), nullptr, nullptr, nullptr);
    _find = Prepare("SELECT id, key, value FROM user_properties WHERE key=?");
    _change = Prepare("UPDATE user_properties SET key=?, value=? WHERE id=?");
    _item = Prepare("UPDATE inventory SET amount=?, synced=? WHERE id=?");
    AddEvent<HelmetRushMetaEntity, ItemHuntMetaEntity, JetpackRideMetaEntity, MarathonMetaEntity,
             MissionCenterMetaEntity, RivetPassMetaEntity, SpaceTripMetaEntity, TeamBattleMetaEntity>();
  }
  ~PlainLevel() {
    for (auto* statement : _statements) sqlite3_finalize(statement);
    sqlite3_close(_file);
  }
  void Win(int level) {
    for (const char* key : PlayerWithEvents::Keys) {
      sqlite3_bind_text(_find, 1, key, -1, SQLITE_STATIC);
      sqlite3_step(_find);
      const int id = sqlite3_column_int(_find, 0);
      sqlite3_reset(_find);
      const std::string value = std::to_string(level);
      sqlite3_bind_text(_change, 1, key, -1, SQLITE_STATIC);
      sqlite3_bind_text(_change, 2, value.c_str(), -1, SQLITE_STATIC);
      sqlite3_bind_int(_change, 3, id);
      Run(_change);
    }
    for (const auto item : PlayerWithEvents::Items) {
      sqlite3_bind_int(_item, 1, level);
      sqlite3_bind_int(_item, 2, 0);
      sqlite3_bind_int(_item, 3, int(item));
      Run(_item);
    }
    for (const auto& [statement, columns] : _events)
      for (int i = 0; i < 2; ++i) {
        for (int column = 1; column < columns; ++column) sqlite3_bind_int(statement, column, 0);
        sqlite3_bind_int(statement, columns, 7);
        Run(statement);
      }
  }

 private:
  sqlite3_stmt* Prepare(const std::string& sql) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(_file, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK) abort();
    return _statements.emplace_back(statement);
  }
  template <class... Entity>
  void AddEvent() {
    const auto add = [this](const auto& table) {
      std::string sql;
      for (size_t i = 1; i < table.Columns.size(); ++i)
        sql += (i > 1 ? "," : "") + SqlName(table.Columns[i].Name) + "=?";
      _events.emplace_back(Prepare("UPDATE " + SqlName(table.Name) + " SET " + sql + " WHERE id=?"),
                           int(table.Columns.size()));
    };
    (add(Entity::Table), ...);
  }
  static void Run(sqlite3_stmt* statement) {
    if (sqlite3_step(statement) != SQLITE_DONE) abort();
    sqlite3_reset(statement);
  }

  sqlite3* _file = nullptr;
  std::vector<sqlite3_stmt*> _statements;
  sqlite3_stmt *_find, *_change, *_item;
  std::vector<std::pair<sqlite3_stmt*, int>> _events;
};
void LevelThroughPlainSqlite(benchmark::State& state) {
  const Folder folder;
  PlainLevel plain(folder.Path / "plain.lvl");
  int level = 0;
  for (auto _ : state) plain.Win(++level);
}

// The device's and the player's tables in one file, as they are after the first start.
void OpenAllTables(benchmark::State& state) {
  Log::SetConsole(false);
  const Folder folder;
  const engine::Engine engine({.Headless = true, .Data = folder.Path});  // the device's table asks what time it is
  const auto open = [&] {
    const auto database = DatabaseService::OpenChecked(folder.Path / "all.lvl");
    ForEachTable([&]<class Dao>() { Dao().Open(*database); });
  };
  open();
  for (auto _ : state) open();
}
BENCHMARK(OpenAllTables)->UseRealTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(OurLevel)->UseRealTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(LevelThroughPlainSqlite)->UseRealTime()->Unit(benchmark::kMicrosecond);
}  // namespace
BENCHMARK_MAIN();
