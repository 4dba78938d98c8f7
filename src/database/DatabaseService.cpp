#include "database/DatabaseService.h"

#include <SQLiteCpp/Backup.h>
#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <unordered_map>

#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
// Not our fault: the game goes on with what it has in memory.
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

struct DatabaseSettings : Record {
  std::string ChecksumSuffix;  // makes the digest hard to forge
  FIELDS(Record, ChecksumSuffix)
};
}  // namespace

struct DatabaseService::Connection {
  SQLite::Database File;
  // By their texts. Null while one runs.
  std::unordered_map<std::string, std::unique_ptr<SQLite::Statement>> Statements;
};

// A prepared statement at work, which is ready for the next one afterwards.
class DatabaseService::Running {
 public:
  Running(DatabaseService& database, const std::string& sql, const SqlValues& values)
      : _place(database.Open().Statements[sql]), _statement(std::move(_place)) {
    if (!_statement) _statement = std::make_unique<SQLite::Statement>(database._connection->File, sql);
    Bind(*_statement, values);
  }
  ~Running() {
    _statement->tryReset();
    _statement->clearBindings();
    _place = std::move(_statement);
  }
  SQLite::Statement* operator->() { return _statement.get(); }

 private:
  std::unique_ptr<SQLite::Statement>& _place;
  std::unique_ptr<SQLite::Statement> _statement;
};

// The log beside the file makes writes fast and keeps the file whole. Nobody else writes the file meanwhile; so the log
// needs no index on the disk, and a file opens on a full disk, too.
DatabaseService::DatabaseService(const std::filesystem::path& file) : _name(file.filename().string()) {
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  constexpr uintmax_t Room = 1 << 20;  // that all tables need
  const auto disk = std::filesystem::space(file.parent_path(), ignored);
  if (!std::filesystem::exists(file) && disk.available < Room) {
    OpenInMemory(file, "the disk is full");
    return;
  }
  try {
    _connection.reset(new Connection{{file.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE}, {}});
    for (const char* rule :
         {"locking_mode = EXCLUSIVE", "journal_mode = WAL", "synchronous = NORMAL", "temp_store = MEMORY"})
      ExecuteObjectQuery(std::string("PRAGMA ") + rule);
    if (sqlite3_db_readonly(_connection->File.getHandle(), nullptr)) OpenInMemory(file, "the disk is read-only");
  } catch (const SQLite::Exception& error) {
    const int code = error.getErrorCode();
    if (code == SQLITE_BUSY) throw std::runtime_error("the game runs already, with the same data: " + file.string());
    if (code == SQLITE_CORRUPT || !IsOfTheDisk(error)) throw;
    OpenInMemory(file, error.what());
  }
}
void DatabaseService::OpenInMemory(const std::filesystem::path& file, std::string_view reason) {
  _connection.reset(new Connection{{":memory:", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE}, {}});
  if (std::filesystem::exists(file)) try {
      // "immutable": nothing is written beside the file, not even to read it.
      SQLite::Database known("file:" + file.string() + "?immutable=1", SQLite::OPEN_READONLY | SQLite::OPEN_URI);
      SQLite::Backup(_connection->File, known).executeStep();
    } catch (const SQLite::Exception& error) {
      if (error.getErrorCode() == SQLITE_CORRUPT || error.getErrorCode() == SQLITE_NOTADB) throw;
      throw std::runtime_error("the player's data cannot be read: " + file.string());
    }
  LogManager::ReportError(LogTag::Database, "{} cannot be written, so what happens now is forgotten at the end: {}",
                          file.string(), reason);
}
DatabaseService::~DatabaseService() = default;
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
  _connection.reset();
}

DatabaseService::Connection& DatabaseService::Open() const {
  Assert(_connection != nullptr, _name + " is closed");
  Assert(_thread == std::this_thread::get_id(), _name + " is used from another thread");
  return *_connection;
}

std::optional<int> DatabaseService::ExecuteUpdate(const std::string& sql, const SqlValues& values) {
  if (_hasRefused) return {};
  const bool isPart = IsInTransaction();
  try {
    return Running(*this, sql, values)->exec();
  } catch (const SQLite::Exception& error) {
    if (!IsOfTheDisk(error)) throw;
    LogManager::ReportError(LogTag::Database, "{} was not written: {}: {}", _name, error.what(), sql);
    _hasRefused = isPart;
    return {};
  }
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
  return Open().File.getLastInsertRowid();
}

bool DatabaseService::IsInTransaction() const {
  return !sqlite3_get_autocommit(Open().File.getHandle());
}
void DatabaseService::BeginTransaction() {
  if (IsInTransaction())
    return LogManager::LogWarning(LogTag::Database, "Transaction can not be created, active transaction exist!");
  _hasRefused = !ExecuteUpdate("BEGIN IMMEDIATE");
  if (!_hasRefused) LogManager::LogInfo(LogTag::Database, "Transaction started.");
}
bool DatabaseService::CommitTransaction() {
  if (!IsInTransaction() && !_hasRefused) {
    LogManager::LogWarning(LogTag::Database, "Commit failed, there are no active transactions!");
    return false;
  }
  if (!ExecuteUpdate("COMMIT")) {
    RollbackTransaction();
    return false;
  }
  LogManager::LogInfo(LogTag::Database, "Transaction committed.");
  return true;
}
void DatabaseService::RollbackTransaction() {
  const bool hasRefused = std::exchange(_hasRefused, false);
  if (IsInTransaction()) {
    _connection->File.tryExec("ROLLBACK");
    LogManager::LogInfo(LogTag::Database, "Transaction rollbacked.");
  } else if (!hasRefused) {  // a disk that refuses may have ended it already
    LogManager::LogWarning(LogTag::Database, "Rollback failed, there are no active transactions!");
  }
}

bool DatabaseService::Write(const std::function<void()>& writes) {
  const bool isPart = _hasRefused || IsInTransaction();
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
