#include "social/chat/blocking/UserChatBlockService.h"

#include <BlockUserChat/blockUserChatMessage.pb.h>
#include <BlockUserChat/blockUserChatResponseMessage.pb.h>
#include <BlockUserChat/getChatBlockedUsersResponseMessage.pb.h>
#include <BlockUserChat/unblockUserChatMessage.pb.h>
#include <BlockUserChat/unblockUserChatResponseMessage.pb.h>

#include "backend/GameBackendService.h"
#include "backend/QuestionCommand.h"
#include "database/dao/UserPropertiesDao.h"

namespace game {
// The answer names all whom the player has blocked by now.
template <pb::MessageTypes Type, class Answer, class Request>
static std::shared_ptr<Command> Make(const Request& request, const Callback<>& onSuccess = {},
                                     const Callback<>& onFail = {}, CommandRules rules = {}) {
  const auto onEnd = [onSuccess, onFail](const Answer* answer) {
    if (!answer) return onFail();
    const auto& users = answer->blockedusers();
    UserChatBlockService::Instance().OnBlockedUsersListReceived({users.data(), size_t(users.size())});
    onSuccess();
  };
  return std::make_shared<QuestionCommand<Type, Request, Answer>>(
      request, Callback<const Answer*>{&UserChatBlockService::Instance(), onEnd}, rules);
}

void UserChatBlockService::SendBlockUserChatCommand(int64_t userId, const Callback<>& onSuccess,
                                                    const Callback<>& onFail) {
  pb::BlockUserChatMessage request;
  request.set_blockeduserid(userId);
  GameBackendService::Instance().Send(Make<pb::BLOCK_USER_CHAT_MSG, pb::BlockUserChatResponseMessage>(
      request, onSuccess, onFail, {.TimeoutInSeconds = 4}));
}
void UserChatBlockService::SendUnblockUserChatCommand(int64_t userId, const Callback<>& onSuccess,
                                                      const Callback<>& onFail) {
  pb::UnblockUserChatMessage request;
  request.set_unblockeduserid(userId);
  GameBackendService::Instance().Send(
      Make<pb::UNBLOCK_USER_CHAT_MSG, pb::UnblockUserChatResponseMessage>(request, onSuccess, onFail));
}
std::shared_ptr<Command> UserChatBlockService::GetBlockedUsersListCommand() {
  return Make<pb::GET_CHAT_BLOCKED_USERS_MSG, pb::GetChatBlockedUsersResponseMessage>(NoBody());
}

const std::set<int64_t>& UserChatBlockService::CachedBlockedUserIds() {
  if (!_cachedBlockedUserIds) {
    const auto stored = UserPropertiesDao::Instance().ChatBlockedUserList();
    _cachedBlockedUserIds.emplace(stored.begin(), stored.end());
  }
  return *_cachedBlockedUserIds;
}
void UserChatBlockService::OnBlockedUsersListReceived(std::span<const int64_t> userIds) {
  std::set<int64_t> told(userIds.begin(), userIds.end());
  if (told == CachedBlockedUserIds()) return;
  UserPropertiesDao::Instance().SetChatBlockedUserList({userIds.begin(), userIds.end()});
  _cachedBlockedUserIds = std::move(told);
  OnBlockedUsersListUpdated();
}
}  // namespace game
