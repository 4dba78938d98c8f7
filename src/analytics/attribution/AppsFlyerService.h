#pragma once
#include <map>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
using AttributionTexts = std::map<std::string, std::string>;

// Tells the attribution kit by which steps its campaigns are measured: starts, levels, days, purchases, completed
// events. What has happened once in an installation is told once.
class AppsFlyerService final : public Service<AppsFlyerService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // At each start of the game, restarts included.
  void StartAppsFlyer();
  // The player or his device is known better than before.
  void UpdateAdditionalData();
  void SendLogin();
  // Which kind of campaign has brought the player. Waits for the login.
  void TrySendUserTagEvents();
  // A new campaign was heard of since the process began.
  bool IsCampaignNameChanged() const { return _isCampaignNameChanged; }

  struct Event {
    std::string Name;
    AttributionTexts Parameters{};
    bool IsOnce = false;        // in this installation
    bool IsS2S = false;         // the game server may pass it on
    bool IsSentByS2S = false;   // it does so by itself, since it learns of the event anyway
    bool IsCustomData = false;  // its parameters go along
  };
  // Features tell what campaigns are measured by: SendEvent({.Name = "key_challenge_complete"});
  void SendEvent(Event event);
  // When a level begins.
  void SendRetentionEvents();

 private:
  void OnConversionDataReceived(const AttributionTexts& data);
  void TellPublisherOfDevice();

  AttributionTexts _additionalData;  // goes along with every event
  bool _isCampaignNameChanged = false, _isLoginSent = false, _areTagsWaiting = false;
  Subscription _conversionData, _deviceKnown;
};
}  // namespace game
