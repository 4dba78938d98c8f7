#include "database/DatabaseHelperService.h"

#include <fmt/format.h>

#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"

namespace game {
namespace fs = std::filesystem;
using enum ServiceScopeType;

namespace {
// Copies who plays and how he signs in, as far as that can still be read. Without the sync id the server takes this
// phone for one that is behind, and a full sync brings the rest.
void CarryOver(const fs::path& damaged, DatabaseService& fresh) {
  for (const std::string table : {"general", "user_properties"}) try {
      DatabaseService old(damaged);
      const auto definition = old.ExecuteObjectQuery("SELECT sql FROM sqlite_master WHERE name=?", {table});
      if (IsNull(definition)) continue;
      fresh.ExecuteUpdate(SqlText(definition));
      old.ExecuteQuery("SELECT * FROM " + table + " WHERE key<>'sync_id'", {}, [&](SqlValues& row) {
        std::string places = "?";
        for (size_t i = 1; i < row.size(); ++i) places += ",?";
        fresh.ExecuteUpdate("INSERT INTO " + table + " VALUES (" + places + ")", row);
      });
    } catch (const std::exception& error) {
      LogManager::LogWarning(LogTag::Database, "Not all of {} could be read: {}", table, error.what());
    }
}

// What SQLite adds to the file's name. The latest changes may lie in such files beside it.
constexpr const char* Parts[] = {"", "-wal", "-journal"};
void MoveDatabase(const fs::path& file, const fs::path& to) {
  for (const char* part : Parts)
    if (fs::exists(file.string() + part)) fs::rename(file.string() + part, to.string() + part);
}

std::unique_ptr<DatabaseService> OpenOrBeginAnew(const std::string& name) {
  const fs::path file = DatabaseHelperService::GetDatabasePath(name);
  if (auto database = DatabaseService::OpenChecked(file)) return database;
  const fs::path aside = file.string() + ".damaged";
  LogManager::ReportError(LogTag::Database, "{} is damaged, now lies in {}, and begins anew", name, aside.string());
  MoveDatabase(file, aside);
  auto fresh = std::make_unique<DatabaseService>(file);
  CarryOver(aside, *fresh);
  return fresh;
}

void OpenScope(ServiceScopeType scope, std::unique_ptr<DatabaseService> database) {
  ScopeManager::Instance().CreateScope(scope);
  ScopeManager::Instance().GetServiceScope(scope)->RegisterService(std::move(database));
}
}  // namespace

void DatabaseHelperService::Initialize() {
  OpenScope(GeneralDataScope, OpenOrBeginAnew(GeneralDatabaseName));
  auto& general = GeneralDao::Instance();
  if (general.HasKey("current_user")) return;
  // The device's file was lost, or this is the first start.
  if (const auto users = UsersWithDatabases(); users.size() == 1) general.CurrentUserId.Set(users.front());
}

void DatabaseHelperService::OpenUserDatabase(int64_t userId) {
  auto& scopes = ScopeManager::Instance();
  auto& general = GeneralDao::Instance();
  const int64_t current = general.CurrentUserId();
  if (!scopes.IsScopeActive(UserDataScope)) {
    LogManager::LogInfo(LogTag::Database, "Loading UserDatabase of user id: {0}", userId);
  } else if (userId == current) {
    return LogManager::LogWarning(LogTag::Database, "UserDatabase with user id {0} already open!", userId);
  } else {
    scopes.DestroyScope(UserDataScope);
    LogManager::LogInfo(LogTag::Database, "Changing UserDatabase; old user id: {0}, new user id: {1}", current, userId);
  }
  // The id is stored first, because the process may end before the file is renamed. The next start then finishes the
  // sign-in.
  const bool isSignIn = userId != 0 && (current == 0 || general.GuestBecomes() == userId);
  if (isSignIn) general.GuestBecomes.Set(userId);
  general.CurrentUserId.Set(userId);
  if (isSignIn && !IsUserDatabaseExist(userId) && IsUserDatabaseExist(0)) {
    LogManager::LogInfo(LogTag::Database, "Migrating initial userDatabase to new user id: {0}", userId);
    ChangeUserDatabaseId(0, userId);
  }
  if (isSignIn) general.GuestBecomes.Set(0);
  CopyDefaultUserDatabaseIfNeed(userId);
  OpenScope(UserDataScope, OpenOrBeginAnew(GetUserDatabaseName(userId)));
}

fs::path DatabaseHelperService::UserDatabaseLog() {
  const auto* database = ScopeManager::FindService<DatabaseService>(UserDataScope);
  return database ? GetDatabasePath(database->Name()).string() + "-wal" : "";
}
void DatabaseHelperService::SecureUserDatabase() {
  SyncFile(UserDatabaseLog());
}

bool DatabaseHelperService::IsGeneralDatabaseExist() {
  return fs::exists(GetDatabasePath(GeneralDatabaseName));
}
bool DatabaseHelperService::IsUserDatabaseExist(int64_t userId) const {
  return fs::exists(GetDatabasePath(GetUserDatabaseName(userId)));
}
std::vector<int64_t> DatabaseHelperService::UsersWithDatabases() const {
  std::vector<int64_t> users;
  std::error_code missing;  // where the folder cannot be made, the databases are in memory
  for (const auto& entry : fs::directory_iterator(Engine::Instance().Options().Data, missing)) {
    const std::string name = entry.path().filename().string();
    if (!name.starts_with(UserDatabaseName)) continue;
    const auto id = ParseNumber<int64_t>(name.substr(std::string_view(UserDatabaseName).size()));
    if (id && *id != 0) users.push_back(*id);
  }
  return users;
}
bool DatabaseHelperService::HasOtherUserDatabases(int64_t userId) const {
  return std::ranges::any_of(UsersWithDatabases(), [&](int64_t id) { return id != userId; });
}
void DatabaseHelperService::SetUserDatabaseAside(int64_t userId) {
  const fs::path file = GetDatabasePath(GetUserDatabaseName(userId));
  MoveDatabase(file, file.string() + ".left");
}
void DatabaseHelperService::DeleteUserDatabase(int64_t userId) {
  for (const char* part : Parts) fs::remove(GetDatabasePath(GetUserDatabaseName(userId)).string() + part);
}
fs::path DatabaseHelperService::GetDatabasePath(const std::string& name) {
  return Engine::Instance().Options().Data / name;
}
std::string DatabaseHelperService::GetUserDatabaseName(int64_t userId) {
  return UserDatabaseName + fmt::to_string(userId);
}

void DatabaseHelperService::ChangeUserDatabaseId(int64_t from, int64_t to) {
  const fs::path source = GetDatabasePath(GetUserDatabaseName(from)), target = GetDatabasePath(GetUserDatabaseName(to));
  // The latest changes may lie beside the file. Opening the database merges them into it, so that one rename moves
  // everything. On a full disk they stay beside the file, and are moved as well.
  DatabaseService::OpenChecked(source).reset();
  MoveDatabase(source, target);
  LogManager::LogInfo(LogTag::Database, "DB renamed {} -> {}", source.string(), target.string());
}

// A build may ship a file with the first state of a new player. Without one the tables fill themselves.
void DatabaseHelperService::CopyDefaultUserDatabaseIfNeed(int64_t userId) {
  if (IsUserDatabaseExist(userId)) return;
  const auto shipped = Resources::Instance().FindFile("ud", {".lvl"});
  if (!shipped) return;
  LogManager::LogInfo(LogTag::Database, "User {0} db is not found. Default db will be copied.", userId);
  if (const auto content = ReadFile(*shipped)) WriteFile(GetDatabasePath(GetUserDatabaseName(userId)), *content);
}

bool DatabaseHelperService::UpdateUserPropertiesDaoForApple(int64_t userId, const std::string& token,
                                                            const std::string& appleUserId) {
  return ChangeProperties(userId, [&](UserPropertiesDao& properties) {
    properties.SetToken(token);
    properties.AppleUserId.Set(appleUserId);
  });
}
bool DatabaseHelperService::UpdateUserPropertiesDaoForFacebook(int64_t userId, const std::string& token,
                                                               const std::string& facebookId,
                                                               const std::string& facebookToken) {
  return ChangeProperties(userId, [&](UserPropertiesDao& properties) {
    properties.SetToken(token);
    properties.FacebookId.Set(facebookId);
    properties.SetFacebookToken(facebookToken);
  });
}
bool DatabaseHelperService::UpdateUserPropertiesDaoForGoogle(int64_t userId, const std::string& token,
                                                             const std::string& googleId) {
  return ChangeProperties(userId, [&](UserPropertiesDao& properties) {
    properties.SetToken(token);
    properties.GoogleId.Set(googleId);
  });
}
bool DatabaseHelperService::ChangeProperties(int64_t userId, const std::function<void(UserPropertiesDao&)>& change) {
  const std::string name = GetUserDatabaseName(userId);
  const auto* open = ScopeManager::FindService<DatabaseService>(UserDataScope);
  if (open && open->Name() == name) {
    auto& properties = UserPropertiesDao::Instance();
    return properties.Write([&] { change(properties); });
  }
  const bool isNewHere = !IsUserDatabaseExist(userId);
  CopyDefaultUserDatabaseIfNeed(userId);
  auto database = OpenOrBeginAnew(name);
  UserPropertiesDao properties;
  properties.Open(*database);
  const bool isStored = database->Write([&] {
    change(properties);
    if (isNewHere) properties.SetValue(ProgressAwaited, true);
  });
  database.reset();
  if (!isStored && isNewHere) DeleteUserDatabase(userId);  // an empty file would pass for a player of this device
  return isStored;
}
}  // namespace game
