#include "backend/commands/PingCommand.h"

#include "analytics/AnalyticsCommonDataService.h"
#include "backend/GameBackendService.h"
#include "backend/LogUtils.h"
#include "backend/ServerNews.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "player/GameLogicCallbackService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/TimeService.h"

namespace game {
namespace {
constexpr int64_t LatestTime = int64_t(1) << 33;  // the year 2242
enum Orders { UploadLogs = 1, ChangeDeviceId = 4 };

// If the flag is listed twice, the first entry counts.
bool IsTimeHackProtectionOn(const pb::RemoteConfigData& config) {
  const auto& entries = config.remoteconfigdatumlist();
  const auto flag = std::ranges::find(entries, "featureFlagTimeHackProtection", &pb::RemoteConfigDatum::key);
  if (flag == entries.end()) return false;
  const auto isOn = ParseBool(flag->value());
  if (!isOn)
    LogManager::LogError(LogTag::RemoteConfig, "Failed to parse time hack protection flag: \"{}\"", flag->value());
  return isOn.value_or(false);
}

// A clock was moved, so the server's state replaces ours. What the player may have gained by that is lost.
void OnTimeHack() {
  LogManager::LogWarning(LogTag::Backend, "Ping response will not be consumed, anomaly detected!");
  InventorySync::ChangeUntold([] { GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnTimeHack); });
  auto& backend = GameBackendService::Instance();
  backend.IsPingNeeded = false;
  backend.ClearActiveCommands();
  backend.RequestFullSync([] { ServerNews::Instance().TimeHackSettled(); });
}

void TakeNews(const pb::PingResponseMessage& answer) {
  if (const auto& nickname = answer.nickname(); !nickname.empty())
    UserPropertiesDao::Instance().Nickname.Set(nickname == "<!Clear>" ? "" : nickname);
  ServerNews::Instance().Pinged(answer);
  GameBackendService::Instance().IsPingNeeded = false;
  InventoryService::Instance().SendInventoryToBackend();  // which had to wait for this ping
}
}  // namespace

PingCommand::PingCommand(int retryCount) : CommandOf({.FocusCounterBound = true}), _retryCount(retryCount) {}

void PingCommand::FillLate(Request& request) const {
  const auto& player = UserPropertiesDao::Instance();
  request.set_devicetimezone(Constants::InitialTimeZoneInfo());
  request.set_lastknowntosacceptid(player.LastTosAcceptId());
  request.set_lastknowntoswarningid(player.LastTosWarningSeenId());
  if (const auto& deviceId = AnalyticsCommonDataService::Instance().DeviceId()) request.set_deviceid(*deviceId);
}

// Bans and orders come first, because they count even if a clock was moved. The location is stored before PingStored is
// raised, because the remote configuration depends on it.
void PingCommand::OnReply(const Answer& answer) {
  LogManager::LogInfo(LogTag::Backend, "Ping reply arrived. id: {0}, forced update version: {1}", Id,
                      answer.forcedupdateversion());
  ServerNews::Instance().PingArrived(answer);
  if (answer.command() & UploadLogs) {
    LogManager::LogInfo(LogTag::Backend, "Forced log requested.");
    LogUtils::SendLogs("");
  }
  auto& player = UserPropertiesDao::Instance();
  if (answer.command() & ChangeDeviceId) {
    LogManager::LogWarning(LogTag::Device, "Forced device id change requested.");
    player.AssignNewDeviceId();
  }

  // An answer without a time, or with an impossible one, says nothing about the clocks.
  const int64_t serverTime = answer.secondssinceepoch();
  const bool isTime = serverTime > 0 && serverTime < LatestTime;
  if (isTime) TimeService::Instance().OnServerTime(serverTime);
  if (IsTimeHackProtectionOn(answer.remoteconfigdata()) && isTime &&
      TimeService::Instance().UpdateServerTime(serverTime))
    OnTimeHack();
  else
    TakeNews(answer);

  if (answer.thirdpartysharingdisabled())
    LogManager::LogInfo(LogTag::Device, "Third party sharing disabled by backend.");
  player.IsThirdPartySharingDisabledByBackend.Set(answer.thirdpartysharingdisabled());
  player.AdSeen.Set(answer.adseen());
  GeneralDao::Instance().SetLocation(LocationData{answer.locationdata().isocode(), answer.locationdata().isosubcode()});
  ServerNews::Instance().PingStored(answer);
}

void PingCommand::OnFailure(ReplyReason reason) {
  GameBackendService::Instance().IsPingNeeded = true;
  if (reason != ReplyReason::Cancelled && _retryCount < 1) {
    LogManager::LogInfo(LogTag::Backend, "Ping command failed. Retrying... Attempt: {0}", _retryCount + 1);
    return GameBackendService::Instance().Send(std::make_shared<PingCommand>(_retryCount + 1));
  }
  ServerNews::Instance().PingFailed();
}
}  // namespace game
