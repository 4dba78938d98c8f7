#include "database/DaoBase.h"

#include <fmt/ranges.h>

#include "engine/core/TypeName.h"
#include "foundation/logging/LogManager.h"

namespace game {
DaoBase::DaoBase(const char* name, std::vector<ColumnName> columns, std::string_view rule)
    : _name(name), _columns(std::move(columns)) {
  std::vector<std::string> definitions, names, places, changes;
  for (const ColumnName& column : _columns) {
    names.push_back(SqlName(column.Name));
    definitions.push_back(names.back() + ' ' + column.Type);
    places.push_back("?");
    changes.push_back(names.back() + "=?");
  }
  if (!rule.empty()) definitions.emplace_back(rule);
  const std::string key = changes.front(), table = SqlName(_name), list = fmt::format("{}", fmt::join(names, ","));
  _create = fmt::format("CREATE TABLE {} ({})", table, fmt::join(definitions, ","));
  _select = fmt::format("SELECT {} FROM {} ", list, table);
  _insert = fmt::format("INSERT INTO {} ({}) VALUES ({})", table, list, fmt::join(places, ","));
  _update = fmt::format("UPDATE {} SET {} WHERE {}", table, fmt::join(changes.begin() + 1, changes.end(), ","), key);
}

void DaoBase::Open(DatabaseService& database) {
  _database = &database;
  const int present = database.GetColumnCount(_name);
  const auto make = [&] { present ? AddMissingColumns(present) : CreateTable(); };
  if (present < int(_columns.size())) database.Write(make);
  Opened();
}
void DaoBase::CreateTable() {
  _database->ExecuteUpdate(_create);
  LogManager::LogInfo(LogTag::Database, "'{}' table created in {}", _name, _database->Name());
  TableCreated();
}
void DaoBase::AddMissingColumns(int present) {
  std::string dao = TypeName(typeid(*this));
  if (dao.ends_with("Dao")) dao.resize(dao.size() - 3);
  for (auto column = _columns.begin() + present; column != _columns.end(); ++column) {
    LogManager::LogWarning(LogTag::Database, "{} DAO alter required for \"{}\" column!", dao, column->Name);
    _database->ExecuteUpdate(
        fmt::format("ALTER TABLE {} ADD COLUMN {} {}", SqlName(_name), SqlName(column->Name), column->Type));
  }
  ColumnsAdded(present);
}

void DaoBase::DropTable() {
  _database->Write([&] {
    _database->DropTable(_name);
    // SQLite creates this table together with the first one whose keys it counts.
    if (_database->TableExists("sqlite_sequence"))
      _database->ExecuteUpdate("DELETE FROM sqlite_sequence WHERE name=?", {_name});
  });
}
void DaoBase::DropAndCreateTable() {
  _database->Write([&] {
    DropTable();
    LogManager::LogInfo(LogTag::Database, "'{}' table dropped from {}", _name, _database->Name());
    CreateTable();
  });
}

void DaoBase::Select(const std::string& rest, const SqlValues& values, const std::function<void(SqlValues&)>& read) {
  _database->ExecuteQuery(_select + rest, values, read);
}
std::optional<int> DaoBase::Delete(const std::string& where, const SqlValues& values) {
  return _database->ExecuteUpdate(fmt::format("DELETE FROM {} WHERE {}", SqlName(_name), where), values);
}
void DaoBase::DeleteAllButNewest(int count) {
  Delete(fmt::format("id NOT IN (SELECT id FROM {} ORDER BY id DESC LIMIT ?)", SqlName(_name)), {count});
}
std::optional<int> DaoBase::Insert(const SqlValues& row) {
  return _database->ExecuteUpdate(_insert, row);
}
std::optional<int> DaoBase::Update(SqlValues row) {
  std::rotate(row.begin(), row.begin() + 1, row.end());  // the key comes last in the statement
  return _database->ExecuteUpdate(_update, row);
}
}  // namespace game
