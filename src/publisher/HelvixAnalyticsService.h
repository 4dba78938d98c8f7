#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"
#include "player/SocialAccountType.h"

namespace game {
// Tells the publisher of the player's starts, coins, purchases, ads and accepted terms, once the game server switches
// it on. All of it may be called at any time, also before that; nobody waits for it, and it never reports a failure. It
// outlives restarts within the process, since the publisher's kit starts only once.
class HelvixAnalyticsService final : public Service<HelvixAnalyticsService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Starts the kit if it is switched on and has not started. Called at each start, and when the server says so.
  void TryInitialize();
  // What the game server says about it: a JSON object, which is also kept for starts without a server.
  void SetRemoteConfigData(const std::string& json);
  // Called when the server has said nothing about it, or could not be reached: what it said last counts.
  void TryLoadCachedConfigData();
  // Called after the server's answer: if the kit has not started, the events that wait for it are dropped.
  void ForgetEventsWithoutKit();
  // Sets the player to whom the following events belong. 0 is a player whom the game server does not know yet.
  void SetHelvixId(int64_t userId);

  // Called when the player has signed in. `accountId` is his id with that provider.
  void SendAuthMethodEvent(SocialAccountType account, const std::string& accountId);
  void SendTermsOfServiceViewEvent();
  void SendTermsOfServiceAcceptEvent();
  // By which ids the attribution kit knows the device.
  void SendAppsflyerDeviceTrackingEvent(const std::string& installId, const std::string& deviceId,
                                        bool isAdvertisingId);

  // What the player owns has changed.
  struct EconomyChange {
    std::string Reason, Item;  // "NicknameChange", "coin"
    int64_t Amount;            // negative if it was spent
    int64_t CoinsBefore, CoinsAfter;
  };
  void SendGameEconomyEvent(const EconomyChange& change);

  struct Purchase {
    std::string Product;          // the store's name
    std::string Price, Currency;  // "4.99" and "EUR"
    int64_t Time = 0;             // by the game server's clock, in milliseconds since 1970
    std::string TransactionId;
  };
  void SendPurchaseEvent(const Purchase& purchase);

  // An ad is about to be shown.
  struct AdImpression {
    std::string Id, Format, Unit, Network;
    std::string Country;  // as the ad library says
    double Revenue = 0;
    std::string RevenuePrecision;
  };
  void SendAdImpressionEventAsync(const AdImpression& ad);

 private:
  // What the game server's configuration means for this player.
  struct Configuration {
    bool IsEnabled = false, IsDebugMode = false;
    std::string LogLevel;
  };
  static std::optional<Configuration> Read(const std::string& json);
  void Apply(const std::string& json);
  Configuration _configuration;
};
}  // namespace game
