#pragma once
#include <cstdint>
#include <string>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "player/SocialAccountType.h"

namespace game {
// Who plays, and the one place that hears how levels begin and end: it counts tries and wins, and has
// GameLogicCallbackService tell everybody else. Whatever else is stored of the player stands in UserPropertiesDao.
class UserService final : public Service<UserService, ServiceScopeType::UserDataScope> {
 public:
  // Closes the data of the present player and opens the data of this one.
  static void SetUser(int64_t userId);
  // The server recognises the player by the token.
  static void SetUser(int64_t userId, const std::string& token);

  int64_t UserId() const;
  // As players see it; empty before the server has given one.
  std::string GetLocalizedUserId() const;
  std::string Nickname() const;
  bool HasNickname() const { return !Nickname().empty(); }
  std::string GetNicknameWithPlaceholder() const;
  // How a list of the server's shows a player whom it calls `told`. The player's own name may have changed since, and
  // who has none is known by his number.
  std::string NameInList(int64_t userId, const std::string& told) const;
  // The price in coins. The first change is free, and each later one costs more.
  int GetNicknameChangeCost() const;
  bool IsNicknameChangeFree() const { return GetNicknameChangeCost() == 0; }
  // When the server agrees, the name changes and the coins go, in one write. A refusal costs nothing. `triggerReason`
  // tells the statistics where the player was asked. The dialogs stand in social/nickname/.
  void SetNickname(const std::string& nickname, const std::string& triggerReason, const Callback<>& onSuccess,
                   const Callback<>& onFail, int price = 0);
  Event<> OnNicknameChanged;  // by SetNickname
  // Adds a command that tells the name again, if the server has not heard it yet.
  void TryAddUserPropertiesSyncCommands(CommandList& commands) const;
  // Called by the answer to SetNicknameCommand.
  void NicknameSynced();

  // Whether the player's progress is saved with this account.
  static bool IsLoggedInTo(SocialAccountType account);
  bool CanShareWithThirdParty() const;

  void OnLevelStart();
  // The player goes on with a level that he had left in the middle.
  void OnLevelResume();
  // `wonLevelTryCount` is how often the player had tried this level before.
  void OnLevelWon(int starCount, int wonLevelTryCount);
  void OnLevelLost();
  Event<> OnLevelStarted;

  // How often the current level was begun.
  int TryCount() const;
  // How often the level that was won last had been tried before.
  int WonLevelTryCount() const { return _wonLevelTryCount; }
  int WinStreak() const;

 private:
  int _wonLevelTryCount = 0;
};
}  // namespace game
