#include "database/DatabaseService.h"

#include <SQLiteCpp/Backup.h>
#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <fstream>
#include <unordered_map>

#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
// Whether the disk is to blame, and not the statement. The game then goes on in memory.
bool IsOfTheDisk(const SQLite::Exception& error) {
  switch (error.getErrorCode()) {
    case SQLITE_FULL:
    case SQLITE_IOERR:
    case SQLITE_BUSY:
    case SQLITE_READONLY:
    case SQLITE_CANTOPEN:
    case SQLITE_CORRUPT:
    case SQLITE_NOMEM:
      return true;
    default:
      return false;
  }
}

void Bind(SQLite::Statement& statement, const SqlValues& values) {
  for (int i = 0; i < int(values.size()); ++i) {
    const SqlValue& value = values[size_t(i)];
    if (const auto* integer = std::get_if<int64_t>(&value))
      statement.bind(i + 1, *integer);
    else if (const auto* real = std::get_if<double>(&value))
      statement.bind(i + 1, *real);
    else if (const auto* text = std::get_if<std::string>(&value))
      statement.bindNoCopy(i + 1, *text);
    else
      statement.bind(i + 1);
  }
}
SqlValue Read(const SQLite::Column& column) {
  switch (column.getType()) {
    case SQLITE_INTEGER:
      return column.getInt64();
    case SQLITE_FLOAT:
      return column.getDouble();
    case SQLITE_NULL:
      return {};
    default:
      return column.getString();
  }
}

// Room that is kept for the player's data, so that what he wins and buys is still stored when others have filled the
// disk. The log of a database grows before its room is used again, and must leave most of the reserve to the data: 250
// pages are 1 MB, while SQLite's usual 1000 would need twice the reserve.
constexpr uintmax_t ReserveSize = 2 << 20;
constexpr auto LogLimit = "wal_autocheckpoint = 250";

void MakeReserve(const std::filesystem::path& file) {
  std::error_code unknown;
  if (std::filesystem::file_size(file, unknown) == ReserveSize) return;
  // An attempt without enough room would take the last of it from others for a moment.
  if (std::filesystem::space(file.parent_path(), unknown).available < ReserveSize) return;
  std::ofstream reserve(file, std::ios::binary);
  reserve << std::string(ReserveSize, '\0');
  reserve.close();
  if (!reserve) std::filesystem::remove(file, unknown);
}

struct DatabaseSettings : Record {
  std::string ChecksumSuffix;  // no secret, since each copy of the game holds it
  FIELDS(Record, ChecksumSuffix)
};
}  // namespace

struct DatabaseService::Connection {
  struct Opened {
    SQLite::Database File;
    // Prepared statements by their text. An entry is null while its statement runs.
    std::unordered_map<std::string, std::unique_ptr<SQLite::Statement>> Statements;
  };
  std::shared_ptr<Opened> Disk;
  std::shared_ptr<Opened> Now = Disk;  // or a copy in memory, while the disk refuses
  // What the running transaction has written. If the disk refuses a later write, it is repeated: on the disk if giving
  // up the reserve has made room, otherwise in memory.
  std::vector<std::pair<std::string, SqlValues>> Transaction = {};
  int Writes = 0;

  static std::shared_ptr<Opened> Open(const std::string& file) {
    return std::shared_ptr<Opened>(new Opened{{file, SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE}, {}});
  }
  // The write-ahead log makes writes fast and keeps the file whole. With the exclusive lock it needs no index on the
  // disk, so a file can be opened on a full disk, too.
  void SetRules() const {
    for (const char* rule :
         {"locking_mode = EXCLUSIVE", "journal_mode = WAL", LogLimit, "synchronous = NORMAL", "temp_store = MEMORY"})
      SQLite::Statement(Disk->File, std::string("PRAGMA ") + rule).executeStep();
  }
  void RollBack() {
    if (!sqlite3_get_autocommit(Disk->File.getHandle())) Disk->File.tryExec("ROLLBACK");
  }
  void GoOnInMemory() {
    RollBack();
    const auto copy = Open(":memory:");
    SQLite::Backup(copy->File, Disk->File).executeStep();
    Now = copy;
  }
  // What waits in memory goes before the reserve, which may have been made anew meanwhile.
  bool TryReturnToDisk(const std::filesystem::path& reserve) {
    if (Now == Disk) return false;  // opened in memory, so there is no file to return to
    std::error_code ignored;
    return TryReturnToDisk() || (std::filesystem::remove(reserve, ignored) && TryReturnToDisk());
  }

 private:
  // Writes the whole copy to the disk at once: a kill leaves the file either as it was before or complete.
  bool TryReturnToDisk() {
    try {
      SetRules();  // a new file does not have them yet
      if (SQLite::Backup(Disk->File, Now->File).executeStep() != SQLITE_DONE) return false;
    } catch (const SQLite::Exception&) {
      return false;
    }
    sqlite3_set_last_insert_rowid(Disk->File.getHandle(), Now->File.getLastInsertRowid());
    Now = Disk;
    return true;
  }
};

// Runs a prepared statement, and makes it ready for its next use afterwards.
class DatabaseService::Running {
 public:
  Running(DatabaseService& database, const std::string& sql, const SqlValues& values)
      : _opened(database.Open().Now), _place(_opened->Statements[sql]), _statement(std::move(_place)) {
    if (!_statement) _statement = std::make_unique<SQLite::Statement>(_opened->File, sql);
    Bind(*_statement, values);
  }
  ~Running() {
    _statement->tryReset();
    _statement->clearBindings();
    _place = std::move(_statement);
  }
  SQLite::Statement* operator->() { return _statement.get(); }

 private:
  const std::shared_ptr<Connection::Opened> _opened;  // a write during a query may move the data to memory or back
  std::unique_ptr<SQLite::Statement>& _place;
  std::unique_ptr<SQLite::Statement> _statement;
};

DatabaseService::DatabaseService(const std::filesystem::path& file)
    : _name(file.filename().string()), _reserve(file.parent_path() / "reserve") {
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  try {
    _connection.reset(new Connection{Connection::Open(file.string())});
    _connection->SetRules();
    if (sqlite3_db_readonly(_connection->Disk->File.getHandle(), nullptr)) OpenInMemory(file, "the disk is read-only");
    MakeReserve(_reserve);
  } catch (const SQLite::Exception& error) {
    const int code = error.getErrorCode();
    if (code == SQLITE_BUSY) throw std::runtime_error("the game runs already, with the same data: " + file.string());
    if (code == SQLITE_CORRUPT || !IsOfTheDisk(error)) throw;
    if (code != SQLITE_FULL) {
      OpenInMemory(file, error.what());
      return;
    }
    _connection->GoOnInMemory();  // the file is new, and is filled when there is room
    GiveUpReserve();
    _hasRefused = true;
    LogManager::ReportError(LogTag::Database, "{} was not written: {}", _name, error.what());
  }
}
void DatabaseService::OpenInMemory(const std::filesystem::path& file, std::string_view reason) {
  _connection.reset(new Connection{Connection::Open(":memory:")});
  _hasRefused = true;  // until the game ends, because the shop and others must know that nothing is stored
  if (std::filesystem::exists(file)) try {
      // With "immutable" SQLite writes nothing beside the file, not even to read it.
      SQLite::Database known("file:" + file.string() + "?immutable=1", SQLite::OPEN_READONLY | SQLite::OPEN_URI);
      SQLite::Backup(_connection->Now->File, known).executeStep();
    } catch (const SQLite::Exception& error) {
      if (error.getErrorCode() == SQLITE_CORRUPT || error.getErrorCode() == SQLITE_NOTADB) throw;
      throw std::runtime_error("the player's data cannot be read: " + file.string());
    }
  // On a desktop the terminal has to say it, because the log cannot be written there either.
  Log::Error("{} cannot be written, so what happens now is forgotten at the end: {}", file.string(), reason);
}
DatabaseService::~DatabaseService() {
  DatabaseService::Destroy();
}
std::unique_ptr<DatabaseService> DatabaseService::OpenChecked(const std::filesystem::path& file) {
  try {
    auto database = std::make_unique<DatabaseService>(file);
    if (SqlText(database->ExecuteObjectQuery("PRAGMA quick_check(1)")) == "ok") return database;
  } catch (const SQLite::Exception& error) {
    if (error.getErrorCode() != SQLITE_CORRUPT && error.getErrorCode() != SQLITE_NOTADB) throw;
  }
  return nullptr;
}
void DatabaseService::Destroy() {
  if (_hasRefused && _connection) _connection->TryReturnToDisk(_reserve);
  _connection.reset();
}

DatabaseService::Connection& DatabaseService::Open() const {
  Assert(_connection != nullptr, _name + " is closed");
  Assert(_thread == std::this_thread::get_id(), _name + " is used from another thread");
  return *_connection;
}

bool DatabaseService::GiveUpReserve() const {
  std::error_code ignored;
  return std::filesystem::remove(_reserve, ignored);
}

std::optional<int> DatabaseService::ExecuteUpdate(const std::string& sql, const SqlValues& values) {
  auto& transaction = Open().Transaction;
  try {
    const int changed = Running(*this, sql, values)->exec();
    if (IsInTransaction()) {
      if (!_hasRefused) transaction.emplace_back(sql, values);
      return changed;
    }
    transaction.clear();
    if (_hasRefused && _connection->TryReturnToDisk(_reserve)) {
      _hasRefused = false;
      LogManager::LogInfo(LogTag::Database, "{} is written again.", _name);
    }
    // The reserve may have been given up, and the player may have made some room since.
    constexpr int rarely = 100;
    if (!_hasRefused && ++_connection->Writes % rarely == 0) MakeReserve(_reserve);
    return changed;
  } catch (const SQLite::Exception& error) {
    if (!IsOfTheDisk(error)) throw;
    if (!_hasRefused && error.getErrorCode() == SQLITE_FULL && GiveUpReserve()) {
      LogManager::LogWarning(LogTag::Database, "The disk is full, and {} gets the room that was kept for it.", _name);
      _connection->RollBack();
    } else {
      LogManager::ReportError(LogTag::Database, "{} was not written: {}: {}", _name, error.what(), sql);
      if (_hasRefused) return {};  // damaged data is refused in memory, too
      _connection->GoOnInMemory();
      _hasRefused = true;
    }
  }
  for (const auto& [earlier, its] : std::exchange(transaction, {})) ExecuteUpdate(earlier, its);
  return ExecuteUpdate(sql, values);
}
SqlValue DatabaseService::ExecuteObjectQuery(const std::string& sql, const SqlValues& values) {
  Running statement(*this, sql, values);
  return statement->executeStep() ? Read(statement->getColumn(0)) : SqlValue();
}
void DatabaseService::ExecuteQuery(const std::string& sql, const SqlValues& values,
                                   const std::function<void(SqlValues&)>& read) {
  Running statement(*this, sql, values);
  while (statement->executeStep()) {
    SqlValues row(size_t(statement->getColumnCount()));
    for (size_t i = 0; i < row.size(); ++i) row[i] = Read(statement->getColumn(int(i)));
    read(row);
  }
}
int64_t DatabaseService::LastId() const {
  return Open().Now->File.getLastInsertRowid();
}

bool DatabaseService::IsInTransaction() const {
  return !sqlite3_get_autocommit(Open().Now->File.getHandle());
}
void DatabaseService::BeginTransaction() {
  if (IsInTransaction())
    return LogManager::LogWarning(LogTag::Database, "Transaction can not be created, active transaction exist!");
  ExecuteUpdate("BEGIN IMMEDIATE");
  LogManager::LogInfo(LogTag::Database, "Transaction started.");
}
bool DatabaseService::CommitTransaction() {
  if (!IsInTransaction()) {
    LogManager::LogWarning(LogTag::Database, "Commit failed, there are no active transactions!");
    return false;
  }
  ExecuteUpdate("COMMIT");
  LogManager::LogInfo(LogTag::Database, "Transaction committed.");
  return !_hasRefused;
}
void DatabaseService::RollbackTransaction() {
  if (!IsInTransaction())
    return LogManager::LogWarning(LogTag::Database, "Rollback failed, there are no active transactions!");
  ExecuteUpdate("ROLLBACK");
  LogManager::LogInfo(LogTag::Database, "Transaction rollbacked.");
}

bool DatabaseService::Write(const std::function<void()>& writes) {
  const bool isPart = IsInTransaction();
  isPart ? void(ExecuteUpdate("SAVEPOINT part")) : BeginTransaction();
  try {
    writes();
  } catch (...) {
    if (isPart) {
      ExecuteUpdate("ROLLBACK TO part");
      ExecuteUpdate("RELEASE part");
    } else {
      RollbackTransaction();
    }
    throw;
  }
  if (!isPart) return CommitTransaction();
  ExecuteUpdate("RELEASE part");
  return !_hasRefused;
}

int DatabaseService::GetColumnCount(const std::string& table) {
  return int(SqlInteger(ExecuteObjectQuery("SELECT COUNT(*) FROM pragma_table_info(?)", {table})));
}
void DatabaseService::DropTable(const std::string& table) {
  ExecuteUpdate("DROP TABLE IF EXISTS " + SqlName(table));
}
std::string DatabaseService::GetTableChecksum(const std::string& table) {
  std::string text;
  ExecuteQuery("SELECT * FROM " + SqlName(table) + " ORDER BY ROWID ASC LIMIT 25", {}, [&](const SqlValues& row) {
    for (const SqlValue& value : row) text += SqlText(value) + '|';
  });
  return Sha256Utils::Sha256Sum(text + Settings::Section<DatabaseSettings>("Database").ChecksumSuffix);
}

std::string SqlName(std::string_view name) {
  return '"' + std::string(name) + '"';
}
}  // namespace game
