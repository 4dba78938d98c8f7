#pragma once
#include "database/Column.h"
#include "database/DatabaseService.h"
#include "engine/core/Routine.h"

namespace game {
// One table of a database, whatever the type of its rows. Tables derive from DefaultDao, DefaultCachedDao or
// AutoIncrementDao below; docs/database.md shows a whole one.
class DaoBase : public RoutineOwner, public IService {
 public:
  // Creates the table if it is missing, and adds the columns that one of an earlier version lacks: all or nothing. If
  // the disk refuses that, the table is in memory. Called once, before anybody gets the object.
  void Open(DatabaseService& database);

  const char* TableName() const { return _name; }
  std::string GetTableChecksum() { return _database->GetTableChecksum(_name); }
  // Runs writes that belong together, to any tables of the same database: all are kept, or none
  // (DatabaseService::Write).
  bool Write(const std::function<void()>& writes) { return _database->Write(writes); }
  virtual void DropTable();
  // Empties the table; keys that the database counts begin anew.
  void DropAndCreateTable();

 protected:
  DaoBase(const char* name, std::vector<ColumnName> columns, std::string_view rule);

  // Inserts the first rows. Called inside the transaction that creates the table.
  virtual void TableCreated() {}
  // Called inside the transaction that adds the missing columns to a table of an earlier version. It had `before`
  // columns.
  virtual void ColumnsAdded(int before) { (void)before; }
  // Called when the table is up to date, each time it is opened.
  virtual void Opened() {}

  DatabaseService& Database() const { return *_database; }
  // `rest` follows the table's name: "WHERE id=? ORDER BY finish_time".
  void Select(const std::string& rest, const SqlValues& values, const std::function<void(SqlValues&)>& read);
  std::optional<int> Delete(const std::string& where, const SqlValues& values);
  // Keeps the rows with the greatest keys.
  void DeleteAllButNewest(int count);
  // `row` has all columns, the key first. Returns nothing if the write has failed.
  std::optional<int> Insert(const SqlValues& row);
  // Replaces the row with the same key. 0 if there is none.
  std::optional<int> Update(SqlValues row);

 private:
  void CreateTable();
  void AddMissingColumns(int present);

  const char* const _name;
  const std::vector<ColumnName> _columns;
  std::string _create, _select, _insert, _update;
  Ref<DatabaseService> _database;
};

// A table whose rows are E, with keys that the program gives. Rows are shared objects: find one, change it, and store
// it with UpdateEntity. Writing never throws because of the disk (DatabaseService::ExecuteUpdate).
template <class E>
class DefaultDao : public DaoBase {
 public:
  using Entity = E;
  using Key = decltype(E::Id);
  using Row = std::shared_ptr<E>;
  using Rows = std::vector<Row>;

  explicit DefaultDao(const char* table = E::Table.Name)
      : DaoBase(table, {E::Table.Columns.begin(), E::Table.Columns.end()}, E::Table.Rule) {}

  Rows GetAllEntries() { return Select(); }
  // The rows with the greatest keys, the greatest first.
  Rows GetAllEntriesLimitBy(int limit) { return Select("ORDER BY id DESC LIMIT ?", {limit}); }
  // Null if there is none.
  virtual Row FindByPrimaryKey(Key id) { return SelectFirst("WHERE id=?", {ColumnForm<Key>::ToSql(id)}); }

  virtual void InsertEntity(const Row& row) { Insert(Values(*row)); }
  // Inserts the row if it is missing, because it was deleted or the disk was full.
  virtual void UpdateEntity(const Row& row) {
    if (Update(Values(*row)) == 0) InsertEntity(row);
  }
  void InsertOrUpdateEntity(const Row& row) { UpdateEntity(row); }
  virtual void DeleteByPrimaryKey(Key id) { Delete("id=?", {ColumnForm<Key>::ToSql(id)}); }
  void DeleteEntity(const Row& row) { DeleteByPrimaryKey(row->Id); }

 protected:
  void DeleteAll(const Rows& rows) {
    this->Write([&] {
      for (const Row& row : rows) DeleteEntity(row);
    });
  }
  Rows Select(const std::string& rest = "", const SqlValues& values = {}) {
    Rows rows;
    DaoBase::Select(rest, values, [&](SqlValues& read) {
      auto row = std::make_shared<E>();
      for (size_t i = 0; i < read.size(); ++i) E::Table.Columns[i].Set(*row, std::move(read[i]));
      rows.push_back(Known(std::move(row)));
    });
    return rows;
  }
  Row SelectFirst(const std::string& rest, const SqlValues& values = {}) {
    const Rows rows = Select(rest, values);
    return rows.empty() ? nullptr : rows.front();
  }
  // Returns the object that callers get for a row that was read.
  virtual Row Known(Row read) { return read; }
  static SqlValues Values(const E& row) {
    SqlValues values;
    values.reserve(E::Table.Columns.size());
    for (const auto& column : E::Table.Columns) values.push_back(column.Get(row));
    return values;
  }
};

// A DefaultDao that keeps its rows in memory. All who ask for a key get the same object, and see changes before they
// are stored. Call ClearCache after writing to the table without these functions.
template <class E>
class DefaultCachedDao : public DefaultDao<E> {
 public:
  using Base = DefaultDao<E>;
  using Base::Base;
  using typename Base::Key, typename Base::Row;

  Row FindByPrimaryKey(Key id) override {
    const Row known = FindInMemory(id);
    return known ? known : Base::FindByPrimaryKey(id);
  }
  void InsertEntity(const Row& row) override {
    _entityCache[row->Id] = row;
    Base::InsertEntity(row);
  }
  void UpdateEntity(const Row& row) override {
    _entityCache[row->Id] = row;
    Base::UpdateEntity(row);
  }
  void DeleteByPrimaryKey(Key id) override {
    _entityCache.erase(id);
    Base::DeleteByPrimaryKey(id);
  }
  void DropTable() override {
    ClearCache();
    Base::DropTable();
  }
  void ClearCache() { _entityCache.clear(); }

 protected:
  Row Known(Row read) override { return _entityCache.try_emplace(read->Id, read).first->second; }
  // Never reads the table. Meant for tables that are read as a whole when they are opened.
  Row FindInMemory(Key id) const {
    const auto known = _entityCache.find(id);
    return known == _entityCache.end() ? nullptr : known->second;
  }

 private:
  std::map<Key, Row> _entityCache;
};

// A DefaultDao whose keys are counted by the database: a row's Id is empty until the row has been inserted.
template <class E>
class AutoIncrementDao : public DefaultDao<E> {
 public:
  using Base = DefaultDao<E>;
  using Base::Base;
  using typename Base::Key, typename Base::Row;

  void InsertEntity(const Row& row) override {
    row->Id.reset();
    if (this->Insert(this->Values(*row))) row->Id = int(this->Database().LastId());
  }
  void DeleteByPrimaryKey(Key id) override {
    if (id) Base::DeleteByPrimaryKey(id);
  }
};
}  // namespace game
