#include "backend/commands/LoginCommand.h"

#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"

namespace game {
std::string AutoLoginId() {
  return UserPropertiesDao::Instance().DeviceId();  // PENDING(analytics): AnalyticsCommonDataService.DeviceId
}

void LoginCommand::FillLate(Request& request) const {
  const int64_t consent = ConsentUtils::GetConsentTimestamp();
  Assert(consent != 0, "nobody logs in before he has accepted the terms");
  request.set_consenttimestamp(consent);
  request.set_autologinid(AutoLoginId());
}

void LoginCommand::OnReply(const Answer& answer) {
  LogManager::LogInfo(LogTag::Backend, "Login reply arrived.");
  GameBackendService::Instance().ClearActiveLoginCommand();
  // What a newcomer has played goes on as this player's, unless he has played here before.
  const bool isKnownHere = DatabaseHelperService::Instance().IsUserDatabaseExist(answer.user().userid());
  UserService::SetUser(answer.user().userid(), answer.user().token());
  // PENDING(abtest): EarlyAbTestService.OnOldUserLogin where restore is not 0; else OnNewUserLogin of
  // AbAndSegmentRelatedDataMediator, EarlyAbTestService and UserSegmentationService
  // PENDING(social): else ProfileService.OnNewUserLogin, after them
  // PENDING(analytics): AppsflyerBackendFacade.TrySendUpdateDeviceMetadataCommand; where AnalyticsAPIService is ready,
  // AppsFlyerService.UpdateAdditionalData and SendLogin, whose errors are only logged
  // PENDING(social): LegalOperationsService.TrySendSyncAcceptedVppa, or TryResetVppaAccepted with isVppaAccepted where
  // there was a player before this call
  if (answer.thirdpartysharingdisabled())
    LogManager::LogInfo(LogTag::Device, "Third party sharing disabled by backend.");
  auto& player = UserPropertiesDao::Instance();
  player.IsThirdPartySharingDisabledByBackend.Set(answer.thirdpartysharingdisabled());
  player.IsCcpaEnabled.Set(answer.isccpaenabled());
  // PENDING(analytics): AnalyticsAPIService.TryUpdateThirdPartySharingState
  // PENDING(abtest): AdService.OnUserChanged
  // PENDING(shop): WebStorePurchaseService.OnUserChanged

  // The screen still shows the newcomer's things.
  if (auto* scenes = SceneManager::Find(); scenes && isKnownHere) scenes->OpenMainScene();
}
void LoginCommand::OnFailure(ReplyReason) {
  GameBackendService::Instance().ClearActiveLoginCommand();
}
}  // namespace game
