#include "backend/commands/SetNicknameCommand.h"

#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"

namespace game {
SetNicknameCommand::SetNicknameCommand(const std::string& nickname, Callback<> onSuccess, Callback<> onFail)
    : CommandOf({.UserIdBound = true}), _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
  _request.set_name(nickname);
}

void SetNicknameCommand::OnReply(const Answer& answer) {
  UserService::Instance().NicknameSynced();
  if (answer.status() != 1) {
    LogManager::LogError(LogTag::User, "Set nickname command failed! Status: {0}", answer.status());
    return _onFail();
  }
  LogManager::LogInfo(LogTag::User, "Set nickname command is successful!");
  // In one write, so that a name and its price are stored together.
  auto& player = UserPropertiesDao::Instance();
  player.Write([&] {
    player.NicknameChangeCount.Set(std::to_string(answer.nicknamechangecount()));
    _onSuccess();
  });
}
}  // namespace game
