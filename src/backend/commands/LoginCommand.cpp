#include "backend/commands/LoginCommand.h"

#include "analytics/AnalyticsCommonDataService.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "player/UserService.h"

namespace game {
std::string AutoLoginId() {
  return AnalyticsCommonDataService::Instance().DeviceId().value();  // GameBackendService waits for it
}

void LoginCommand::FillLate(Request& request) const {
  const int64_t consent = ParseNumber<int64_t>(KeyPrefsUtils::ConsentTimestamp()).value_or(0);
  Assert(consent != 0, "nobody logs in before he has accepted the terms");
  request.set_consenttimestamp(consent);
  request.set_autologinid(AutoLoginId());
}

void LoginCommand::OnReply(const Answer& answer) {
  LogManager::LogInfo(LogTag::Backend, "Login reply arrived.");
  GameBackendService::Instance().OnLoggedIn();
  // A newcomer's progress becomes this player's, unless that player has played here before.
  const int64_t userBefore = GeneralDao::Instance().CurrentUserId();
  const bool hasPlayedHere = DatabaseHelperService::Instance().IsUserDatabaseExist(answer.user().userid());
  UserService::SetUser(answer.user().userid(), answer.user().token());
  if (answer.thirdpartysharingdisabled())
    LogManager::LogInfo(LogTag::Device, "Third party sharing disabled by backend.");
  auto& player = UserPropertiesDao::Instance();
  player.IsThirdPartySharingDisabledByBackend.Set(answer.thirdpartysharingdisabled());
  player.IsCcpaEnabled.Set(answer.isccpaenabled());
  ServerNews::Instance().LoggedIn({answer, userBefore, hasPlayedHere});
}
void LoginCommand::OnFailure(ReplyReason) {
  GameBackendService::Instance().ClearActiveLoginCommand();
}
}  // namespace game
