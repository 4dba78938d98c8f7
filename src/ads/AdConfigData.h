#pragma once
#include <optional>
#include <string>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace game {
// By how much each ad shall bring more than the last one, and how often that is tried before less is asked for.
struct AdRequestConfig {
  struct Step {
    float Coefficient;
    int TryAmount;
  };
  std::vector<Step> Steps;

  // Nothing where a step makes no sense.
  static std::optional<AdRequestConfig> Parse(const ServerJson& json);
};

// Who gets ads, and how often.
struct AdData {
  explicit AdData(const ServerJson& json);

  bool AdEnabled;
  bool DisableAdsForPayer;
  int PayerMinPurchaseAmount;  // who has paid less still gets ads; below 1 nobody who has ever paid does
  int FirstInterstitialLevel;
  int FrequencyTry, FrequencyWin;                                    // levels begun and won since the last ad
  double SessionStartCooldown, AdIntervalCooldown, FirstAdCooldown;  // minutes since the start, an ad, the installation
  std::optional<game::AdRequestConfig> AdRequestConfig;
};

// What the server has said about ads. What it leaves out is off.
class AdConfigData {
 public:
  // `adData` is that of a test, if there is one.
  explicit AdConfigData(const std::string& text, const std::optional<ServerJson>& adData = {});

  game::AdData AdData;
  // By them the name of a campaign tells that its players shall get ads.
  std::vector<std::string> AdEligibleKeywords;

  // By the server's knowledge of where the player is.
  bool IsCountryRestricted() const;
  std::vector<std::string> GetRestrictedNetworks() const;
  const std::vector<std::string>& RestrictedCountries() const { return _restrictedCountries; }

 private:
  struct NetworksOfCountry {
    std::string Country;
    std::vector<std::string> Networks;
  };
  AdConfigData(const ServerJson& json, const std::optional<ServerJson>& adData);
  std::vector<std::string> _restrictedCountries, _restrictedNetworks;
  std::vector<NetworksOfCountry> _restrictedNetworkForCountries;
};
}  // namespace game
