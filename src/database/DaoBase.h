#pragma once
#include "database/Column.h"
#include "database/DatabaseService.h"
#include "engine/core/Routine.h"

namespace game {
// One table of a database: what all have in common, whatever stands in their rows. Tables derive from DefaultDao,
// DefaultCachedDao or AutoIncrementDao below; docs/database.md shows a whole one.
class DaoBase : public RoutineOwner, public IService {
 public:
  // Makes the table where it is missing, and brings one of an earlier version up to date: all or nothing. Where the
  // disk refuses that, the table is in memory. Called once, before anybody gets the object.
  void Open(DatabaseService& database);

  const char* TableName() const { return _name; }
  std::string GetTableChecksum() { return _database->GetTableChecksum(_name); }
  // Writes to any table of the same database that belong together: all are kept, or none (DatabaseService::Write).
  bool Write(const std::function<void()>& writes) { return _database->Write(writes); }
  virtual void DropTable();
  // Empties the table; its numbers begin anew.
  void DropAndCreateTable();

 protected:
  DaoBase(const char* name, std::vector<ColumnName> columns, std::string_view rule);

  // Inside the transaction that made the table: its first rows.
  virtual void TableCreated() {}
  // Inside the transaction that brought an older table up to date; it had that many columns.
  virtual void ColumnsAdded(int before) { (void)before; }
  // The table stands and is up to date.
  virtual void Opened() {}

  DatabaseService& Database() const { return *_database; }
  // `rest` follows the table's name: "WHERE id=? ORDER BY finish_time".
  void Select(const std::string& rest, const SqlValues& values, const std::function<void(SqlValues&)>& read);
  std::optional<int> Delete(const std::string& where, const SqlValues& values);
  // By their keys.
  void DeleteAllButNewest(int count);
  // All columns, the key first. Nothing where the disk refuses.
  std::optional<int> Insert(const SqlValues& row);
  // Finds the row by its key; 0 where there is none.
  std::optional<int> Update(SqlValues row);

 private:
  void CreateTable();
  void AddMissingColumns(int present);

  const char* const _name;
  const std::vector<ColumnName> _columns;
  std::string _create, _select, _insert, _update;
  Ref<DatabaseService> _database;
};

// A table whose rows are E, with keys that the program gives. Rows are shared objects: who finds one may change it, and
// stores it with UpdateEntity. Writing never throws because of the disk (DatabaseService::ExecuteUpdate).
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
  // Those with the greatest keys, greatest first.
  Rows GetAllEntriesLimitBy(int limit) { return Select("ORDER BY id DESC LIMIT ?", {limit}); }
  // Null where there is none.
  virtual Row FindByPrimaryKey(Key id) { return SelectFirst("WHERE id=?", {ColumnForm<Key>::ToSql(id)}); }

  virtual void InsertEntity(const Row& row) { Insert(Values(*row)); }
  // A row that is not there, since it was deleted or the disk was full, is inserted.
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
  // The object that stands for the row that was read.
  virtual Row Known(Row read) { return read; }
  static SqlValues Values(const E& row) {
    SqlValues values;
    values.reserve(E::Table.Columns.size());
    for (const auto& column : E::Table.Columns) values.push_back(column.Get(row));
    return values;
  }
};

// The same, with rows that stay in memory: all who ask for a key get one object, also before a change of it is stored.
// Statements that go past these functions must clear the cache.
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
  // Never asks the table: for tables that are read whole when they are opened.
  Row FindInMemory(Key id) const {
    const auto known = _entityCache.find(id);
    return known == _entityCache.end() ? nullptr : known->second;
  }

 private:
  std::map<Key, Row> _entityCache;
};

// The same, with keys that the database counts: a row's Id is empty until it has been inserted.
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
