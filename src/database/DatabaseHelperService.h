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
  // Opens the scope of a player's data, after closing another one's. A player whom the server has just come to know
  // takes along what he did as user 0.
  void OpenUserDatabase(int64_t userId);

  // Asked before anything is open, this tells the first start since the installation.
  static bool IsGeneralDatabaseExist();
  bool IsUserDatabaseExist(int64_t userId) const;
  // Whether anybody but him has played here.
  bool HasOtherUserDatabases(int64_t userId) const;
  static std::filesystem::path GetDatabasePath(const std::string& name);
  static std::string GetUserDatabaseName(int64_t userId);

  // While the player's data is closed. Put aside, it is not opened any more.
  void SetUserDatabaseAside(int64_t userId);
  void DeleteUserDatabase(int64_t userId);

  // Who signs in: kept in that player's data before it is opened by a restart. Where he has not played here, this flag
  // says that his progress is still to come from the server; a full sync takes it away.
  static constexpr auto ProgressAwaited = "progress_awaited";
  void UpdateUserPropertiesDaoForApple(int64_t userId, const std::string& token, const std::string& appleUserId);
  void UpdateUserPropertiesDaoForFacebook(int64_t userId, const std::string& token, const std::string& facebookId,
                                          const std::string& facebookToken);
  void UpdateUserPropertiesDaoForGoogle(int64_t userId, const std::string& token, const std::string& googleId);
  // What is kept of a player, also while his data is closed.
  void ChangeProperties(int64_t userId, const std::function<void(UserPropertiesDao&)>& change);

 private:
  // Those whom the server knows.
  std::vector<int64_t> UsersWithDatabases() const;
  void ChangeUserDatabaseId(int64_t from, int64_t to);
  void CopyDefaultUserDatabaseIfNeed(int64_t userId);
};
}  // namespace game
