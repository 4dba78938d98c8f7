#pragma once
#include <gtest/gtest.h>

#include "database/DatabaseService.h"
#include "tests/support/World.h"

// What holds for every table. A feature tests its own in one line:
//   TEST(PicnicDao, KeepsItsRows) { TestTable<PicnicDao>(); }
namespace game {
// A value that this column can hold, and that no other column of the row has.
inline SqlValue Sample(const ColumnName& column, int64_t number) {
  const std::string_view type = column.Type;
  if (type.starts_with("TEXT")) return fmt::format("{{\"it's\":{}}}", number);
  if (type.starts_with("FLOAT")) return double(number) + 0.5;
  return number;
}

// No two columns keep the same member.
template <class Entity>
void HasAMemberForEachColumn(const char* table) {
  for (const auto& column : Entity::Table.Columns) {
    Entity row;
    const auto texts = [&] {
      std::vector<std::string> all;
      for (const auto& other : Entity::Table.Columns) all.push_back(SqlText(other.Get(row)));
      return all;
    };
    const auto before = texts();
    column.Set(row, Sample(column, 1));
    const auto after = texts();
    int changes = 0;
    for (size_t i = 0; i < after.size(); ++i) changes += after[i] != before[i];
    EXPECT_LE(changes, 1) << table << '.' << column.Name;
  }
}

template <class Dao>
void ComesBack(DatabaseService& database) {
  using Entity = typename Dao::Entity;
  std::vector<std::string> stored, read;
  typename Dao::Key key{};
  {
    Dao dao;
    dao.Open(database);
    auto row = std::make_shared<Entity>();
    int64_t number = 1000;
    for (const auto& column : Entity::Table.Columns) column.Set(*row, Sample(column, ++number));
    dao.InsertEntity(row);
    // An update must find the same columns.
    for (const auto& column : Entity::Table.Columns)
      if (&column != &Entity::Table.Columns.front()) column.Set(*row, Sample(column, ++number));
    dao.UpdateEntity(row);
    key = row->Id;
    for (const auto& column : Entity::Table.Columns) stored.push_back(SqlText(column.Get(*row)));
  }
  Dao dao;
  dao.Open(database);
  const auto row = dao.FindByPrimaryKey(key);
  ASSERT_TRUE(row) << dao.TableName();
  for (const auto& column : Entity::Table.Columns) read.push_back(SqlText(column.Get(*row)));
  EXPECT_EQ(read, stored) << dao.TableName();
  dao.DeleteByPrimaryKey(key);
  EXPECT_FALSE(dao.FindByPrimaryKey(key)) << dao.TableName();
  HasAMemberForEachColumn<Entity>(dao.TableName());
}

inline std::vector<std::string> ColumnsOf(DatabaseService& database, const char* table) {
  std::vector<std::string> names;
  database.ExecuteQuery("SELECT name FROM pragma_table_info(?)", {table},
                        [&](const SqlValues& row) { names.push_back(SqlText(row[0])); });
  return names;
}

// Takes the newest columns away, one more each time, as a file of an earlier version lacks them.
template <class Dao>
void EarlierVersionsOpen(DatabaseService& database) {
  const auto& columns = Dao::Entity::Table.Columns;
  Dao fresh;
  fresh.Open(database);
  const char* const table = fresh.TableName();
  const auto now = ColumnsOf(database, table);
  for (auto last = columns.rbegin(); std::string_view(last->Type).find("DEFAULT") != std::string::npos; ++last) {
    for (auto column = columns.rbegin(); column <= last; ++column)
      database.ExecuteUpdate(fmt::format("ALTER TABLE {} DROP COLUMN {}", table, SqlName(column->Name)));
    Dao dao;
    dao.Open(database);
    EXPECT_EQ(ColumnsOf(database, table), now) << table;
  }
}

template <class Dao>
void TestTable() {
  World game;
  game.IgnoreErrors();  // some columns hold messages, and cannot read the samples
  DatabaseService database(game.Folder() / "test.lvl");
  ComesBack<Dao>(database);
  EarlierVersionsOpen<Dao>(database);
}
}  // namespace game
