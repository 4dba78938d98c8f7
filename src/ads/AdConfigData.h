#pragma once
#include <optional>
#include <string>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace game {
// How the least price of the next ad is lowered step by step: a factor for what the last ad has brought, and for how
// many tries it holds.
struct AdRequestConfig {
  struct Step {
    float Coefficient;
    int TryAmount;
  };
  std::vector<Step> Steps;

  // Nothing if a step is invalid.
  static std::optional<AdRequestConfig> Parse(const ServerJson& json);
};

// Who gets ads, and how often.
struct AdData {
  explicit AdData(const ServerJson& json);

  bool AdEnabled;
  bool DisableAdsForPayer;
  int PayerMinPurchaseAmount;  // players who have paid less still get ads; if below 1, no payer does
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
  // Words by which the name of a campaign tells that its players shall get ads. This only tags them for the statistics.
  std::vector<std::string> AdEligibleKeywords;

  // Both depend on the country in which the server sees the player.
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
