#include "social/account/ATTUtils.h"

#include "analytics/GameAnalytics.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"

namespace game {
using enum ATTAuthorizationStatus;

bool ATTUtils::IsATTAvailable() {
  return Constants::CurrentATTAuthorizationStatus() != NotRequired;
}
bool ATTUtils::IsTrackingAllowed() {
  return !IsATTAvailable() || Constants::CurrentATTAuthorizationStatus() == Authorized;
}

bool ATTUtils::ShouldShowATTPopup() {
  static constexpr const char* names[] = {"NotDetermined", "Restricted", "Denied", "Authorized"};
  const auto status = Constants::CurrentATTAuthorizationStatus();
  if (status == NotRequired)
    LogManager::LogInfo(LogTag::Native, "ATT is not available for this device");
  else if (status != NotDetermined)
    LogManager::LogInfo(LogTag::Native, "ATT status is already set as {0}.", names[int(status)]);
  return status == NotDetermined;
}

Routine ATTUtils::TryShowATTAuthorizationPopup() {
  if (!ShouldShowATTPopup()) co_return;
  LogManager::LogInfo(LogTag::Native, "Showing ATT authorization popup.");
  Scenes::Instance().SetAnyStartupPopupShown();
  Device::Instance().ShowTrackingAuthorizationPopup();
  co_await Until([] { return Constants::CurrentATTAuthorizationStatus() != NotDetermined; });
}

void ATTUtils::TrySendATTStatusEvent() {
  const int status = int(Constants::CurrentATTAuthorizationStatus()), before = KeyPrefsUtils::AttStatus();
  if (!IsATTAvailable() || status == before) return;
  KeyPrefsUtils::AttStatus.Set(status);
  Preferences::Instance().Save();
  const bool wasKnown = before != int(NotRequired);
  GameAnalytics::Send({.Name = "ATTStatus", .Text1 = status, .Text2 = wasKnown, .Data = JsonBaseData()});
}
}  // namespace game
