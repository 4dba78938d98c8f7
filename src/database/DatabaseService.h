#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

#include "database/SqlValue.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
// One open database file. It belongs to the scope of its data, and the file closes with it. Tables are written through
// their DAOs (DaoBase.h). Values are always bound, never written into a statement's text.
//
// A process that is killed loses nothing that was written; a device that loses its power may lose the last moments, but
// never the file.
class DatabaseService final : public Life, public IService {
 public:
  // Creates the file if it is missing. If the disk does not let it write, the game goes on with a copy in memory, and
  // the log says so.
  explicit DatabaseService(const std::filesystem::path& file);
  // Opens the file and checks all of it. Null if it is damaged or no database.
  static std::unique_ptr<DatabaseService> OpenChecked(const std::filesystem::path& file);
  ~DatabaseService() override;
  void Destroy() override;

  // The name of the file, for log lines.
  const std::string& Name() const { return _name; }

  // Returns how many rows were changed. Nothing, with an error in the log, if the file is damaged.
  std::optional<int> ExecuteUpdate(const std::string& sql, const SqlValues& values = {});
  // The first column of the first row; NULL without rows.
  SqlValue ExecuteObjectQuery(const std::string& sql, const SqlValues& values = {});
  // `read` may move a row's values away, and may run other statements.
  void ExecuteQuery(const std::string& sql, const SqlValues& values, const std::function<void(SqlValues&)>& read);
  // The key of the last inserted row.
  int64_t LastId() const;

  // Runs writes that belong together: all of them reach the disk, or none. It may be nested. False, with an error in
  // the log, while the disk refuses, for example because it is full and the reserve is used up. The game then goes on
  // with a copy in memory, which reaches the disk as a whole with the first write that finds room.
  bool Write(const std::function<void()>& writes);
  // False while the disk refuses: what has happened since is forgotten if the game is killed now.
  bool IsAllStored() const { return !_hasRefused; }
  // The single steps of Write. They cannot be nested.
  void BeginTransaction();
  bool CommitTransaction();
  void RollbackTransaction();

  bool TableExists(const std::string& table) { return GetColumnCount(table) > 0; }
  // 0 if there is no such table.
  int GetColumnCount(const std::string& table);
  void DropTable(const std::string& table);
  // A digest of the first 25 rows, which tells whether somebody has changed them from outside.
  std::string GetTableChecksum(const std::string& table);

 private:
  struct Connection;
  class Running;
  void OpenInMemory(const std::filesystem::path& file, std::string_view reason);
  Connection& Open() const;
  bool IsInTransaction() const;
  // Deletes the reserve to make room on a full disk. False if it is gone already.
  bool GiveUpReserve() const;

  const std::string _name;
  const std::filesystem::path _reserve;  // one for all databases of a folder, made anew when there is room
  const std::thread::id _thread = std::this_thread::get_id();
  std::unique_ptr<Connection> _connection;
  bool _hasRefused = false;  // the disk has refused a write, and the latest changes are only in memory
};

// Quoted for a statement, since some columns are called "from" or "key".
std::string SqlName(std::string_view name);
}  // namespace game
