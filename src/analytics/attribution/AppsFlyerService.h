#pragma once
#include <map>
#include <string>

#include "foundation/scopes/Service.h"
#include "foundation/texts/TimeUtils.h"

namespace game {
using AttributionTexts = std::map<std::string, std::string>;

// Tells the attribution kit of the steps by which campaigns are measured: starts, levels, days, purchases, completed
// events. Some are told only once in an installation.
class AppsFlyerService final : public Service<AppsFlyerService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Call this at each start of the game, including restarts within a process.
  void StartAppsFlyer();
  // Call this when more is known of the player or his device.
  void UpdateAdditionalData();
  void SendLogin();
  // Tells which kind of campaign has brought the player (CampaignTag). Does nothing before the login.
  void TrySendUserTagEvents();
  // A new campaign was heard of since the process began.
  bool IsCampaignNameChanged() const { return _isCampaignNameChanged; }

  struct Event {
    std::string Name;
    AttributionTexts Parameters{};
    bool IsOnce = false;        // in this installation
    bool IsS2S = false;         // the game server may pass it on
    bool IsSentByS2S = false;   // the server sends it by itself, because it learns of the event anyway
    bool IsCustomData = false;  // the game server gets its parameters, too
  };
  // Features tell what campaigns are measured by: SendEvent({.Name = "key_challenge_complete"});
  void SendEvent(Event event);
  // Call this when a level begins.
  void SendRetentionEvents();

  // When the game came to this device, whose first two days are counted by login events. Not on Android.
  TimeUtils::Utc InstallDateForLogin() const;
  // Call this when home opens.
  void TrySendLoginEvents();
  // The event of the present half of a day: "login_0_12". Empty after two days.
  std::string LoginEvent() const;

 private:
  void OnConversionDataReceived(const AttributionTexts& data);
  void SetInstallDateForLoginEvents();
  void TellPublisherOfDevice();

  AttributionTexts _additionalData;  // goes along with every event
  bool _isCampaignNameChanged = false, _isLoginSent = false, _areTagsWaiting = false;
  Subscription _conversionData, _deepLink, _deviceKnown;
};
}  // namespace game
