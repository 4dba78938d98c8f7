#include "social/chat/blocking/UserChatBlockService.h"

#include <BlockUserChat/blockUserChatMessage.pb.h>
#include <BlockUserChat/blockUserChatResponseMessage.pb.h>
#include <BlockUserChat/getChatBlockedUsersResponseMessage.pb.h>
#include <BlockUserChat/unblockUserChatMessage.pb.h>
#include <BlockUserChat/unblockUserChatResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"

namespace game {
namespace {
// Answers with all whom the player has blocked by now.
template <pb::MessageTypes Type, class Request, class Response>
class BlockedUsersCommand final : public CommandOf<Type, Request, Response> {
  using Base = CommandOf<Type, Request, Response>;

 public:
  explicit BlockedUsersCommand(Request request = {}, CommandRules rules = {}, Callback<> onSuccess = {},
                               Callback<> onFail = {})
      : Base(rules), _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
    this->_request = std::move(request);
  }

 private:
  void OnReply(const Response& answer) override {
    const auto& users = answer.blockedusers();
    UserChatBlockService::Instance().OnBlockedUsersListReceived({users.data(), size_t(users.size())});
    _onSuccess();
  }
  void OnFailure(ReplyReason) override { _onFail(); }

  Callback<> _onSuccess, _onFail;
};
}  // namespace

void UserChatBlockService::SendBlockUserChatCommand(int64_t userId, const Callback<>& onSuccess,
                                                    const Callback<>& onFail) {
  pb::BlockUserChatMessage request;
  request.set_blockeduserid(userId);
  GameBackendService::Instance().Send(
      std::make_shared<
          BlockedUsersCommand<pb::BLOCK_USER_CHAT_MSG, pb::BlockUserChatMessage, pb::BlockUserChatResponseMessage>>(
          std::move(request), CommandRules{.TimeoutInSeconds = 4}, onSuccess, onFail));
}
void UserChatBlockService::SendUnblockUserChatCommand(int64_t userId, const Callback<>& onSuccess,
                                                      const Callback<>& onFail) {
  pb::UnblockUserChatMessage request;
  request.set_unblockeduserid(userId);
  GameBackendService::Instance().Send(
      std::make_shared<BlockedUsersCommand<pb::UNBLOCK_USER_CHAT_MSG, pb::UnblockUserChatMessage,
                                           pb::UnblockUserChatResponseMessage>>(std::move(request), CommandRules(),
                                                                                onSuccess, onFail));
}
std::shared_ptr<Command> UserChatBlockService::GetBlockedUsersListCommand() {
  return std::make_shared<
      BlockedUsersCommand<pb::GET_CHAT_BLOCKED_USERS_MSG, NoBody, pb::GetChatBlockedUsersResponseMessage>>();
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
