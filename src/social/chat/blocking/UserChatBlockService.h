#pragma once
#include <cstdint>
#include <optional>
#include <set>
#include <span>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace game {
// Whose messages the player does not want to see. The server keeps the list, and the game a copy of it.
class UserChatBlockService final : public Service<UserChatBlockService, ServiceScopeType::ApplicationScope> {
 public:
  bool IsUserChatBlocked(int64_t userId) { return CachedBlockedUserIds().contains(userId); }
  // Somebody has come onto the list or has left it.
  Event<> OnBlockedUsersListUpdated;

  void SendBlockUserChatCommand(int64_t userId, const Callback<>& onSuccess, const Callback<>& onFail);
  void SendUnblockUserChatCommand(int64_t userId, const Callback<>& onSuccess, const Callback<>& onFail);
  std::shared_ptr<Command> GetBlockedUsersListCommand();
  // Takes the list of all blocked users, which is in the answer to each of these commands.
  void OnBlockedUsersListReceived(std::span<const int64_t> userIds);

 private:
  const std::set<int64_t>& CachedBlockedUserIds();
  std::optional<std::set<int64_t>> _cachedBlockedUserIds;  // read when it is first asked for
};
}  // namespace game
