#pragma once
#include <filesystem>

#include "database/DatabaseService.h"
#include "foundation/scopes/Service.h"

namespace game {
class UserPropertiesDao;

// Opens the databases: one of the device and one for each player who has played on it. A damaged file is set aside, and
// the game begins with a new one.
class DatabaseHelperService final : public Service<DatabaseHelperService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr auto GeneralDatabaseName = "gd.lvl", UserDatabaseName = "ud.lvl";

  // Opens the scope of the device's data.
  void Initialize();
  // Opens the scope of a player's data, after closing that of another player. A player who has just got his id from the
  // server takes along what he did as user 0.
  void OpenUserDatabase(int64_t userId);

  // The file with the latest changes of the open data of the player; empty if none is open. It is synced before each
  // request to the game server, so that a phone that loses its power has never told more than it remembers.
  static std::filesystem::path UserDatabaseLog();
  // The same for what the phone's store is told. The main thread waits for it.
  static void SecureUserDatabase();

  // If this is false before anything is open, the game starts for the first time since its installation.
  static bool IsGeneralDatabaseExist();
  bool IsUserDatabaseExist(int64_t userId) const;
  // Whether anybody else has played on this device.
  bool HasOtherUserDatabases(int64_t userId) const;
  static std::filesystem::path GetDatabasePath(const std::string& name);
  static std::string GetUserDatabaseName(int64_t userId);

  // Call these only while the player's data is closed. Data that was set aside is not opened any more.
  void SetUserDatabaseAside(int64_t userId);
  void DeleteUserDatabase(int64_t userId);

  // A flag in the data of a player who has signed in and not played here before: his progress is still to come from the
  // server. A full sync removes the flag.
  static constexpr auto ProgressAwaited = "progress_awaited";
  // These store with which account a player has signed in, before a restart opens his data. False if the disk refuses.
  bool UpdateUserPropertiesDaoForApple(int64_t userId, const std::string& token, const std::string& appleUserId);
  bool UpdateUserPropertiesDaoForFacebook(int64_t userId, const std::string& token, const std::string& facebookId,
                                          const std::string& facebookToken);
  bool UpdateUserPropertiesDaoForGoogle(int64_t userId, const std::string& token, const std::string& googleId);
  // Changes a player's properties, even if his data is closed. False if the disk refuses.
  bool ChangeProperties(int64_t userId, const std::function<void(UserPropertiesDao&)>& change);

 private:
  // All players who have a file on this device, except for user 0.
  std::vector<int64_t> UsersWithDatabases() const;
  void ChangeUserDatabaseId(int64_t from, int64_t to);
  void CopyDefaultUserDatabaseIfNeed(int64_t userId);
};
}  // namespace game
