#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// One small value that belongs to the device and must be known before any database is open. KeyPrefsUtils::AdConfig()
// reads it, KeyPrefsUtils::AdConfig.Set("...") stores it. T is bool, int, std::string or a list of texts.
template <class T>
class KeyPreference {
 public:
  enum class Write { Soon, AtOnce };
  // `otherwise` is the value when the key is absent.
  KeyPreference(std::string key, T otherwise = {}, Write write = Write::Soon)
      : _key(std::move(key)), _otherwise(std::move(otherwise)), _write(write) {}
  T operator()() const;
  void Set(const T& value) const;
  bool IsSet() const;
  void Delete() const;

 private:
  const std::string _key;
  const T _otherwise;
  const Write _write;
};

// All preferences of this kind, grouped by what they are for.
class KeyPrefsUtils {
  template <class T>
  using Value = const KeyPreference<T>;
  static constexpr auto AtOnce = KeyPreference<std::string>::Write::AtOnce;

 public:
  // What the law asks for, and what the player has answered.
  static inline Value<std::string> ConsentTimestamp{"ConsentTimestamp"};  // of the accepted terms, in milliseconds
  static inline Value<int> AttStatus{"ATTStatus", -1};
  static inline Value<int> AgeVerification{"AgeVerification"};  // the chosen age group; 0 without an answer
  static inline Value<bool> IsCountryRestricted{"CountryRestricted"};
  static inline Value<bool> DidAcceptVppa{"DidAcceptVppa"}, DidSyncAcceptVppa{"DidSyncVppa", true};
  static inline Value<std::string> SyncAcceptVppaTime{"SyncVppaTime", "0"};
  static inline Value<std::vector<std::string>> VppaCountriesIsoCodeList{"VppaCountriesIsoCodeList"};
  static inline Value<int> AuthorizationRequest{"AuthorizationRequest"};  // set: notifications were asked for
  static bool IsThirdPartySharingEnabled(int64_t userId);
  static void SetThirdPartySharingState(int64_t userId, bool enabled);

  // What the server has configured, until it says something new.
  static inline Value<bool> IsAgeVerificationEnabledByConfig{"AgeConfigVerification"},
      IsAgeApiRemoteConfigProcessed{"AgeApiRemoteConfigProcessed"},
      IsAppsflyerS2SEnabledByConfig{"AppsflyerS2SConfigValue"},
      IsAppsflyerSDKDisabledByConfig{"AppsflyerSDKConfigValue"}, IsWebStoreEnabledByConfig{"WebStoreConfigValue"};
  static inline Value<std::string> HelvixAnalyticsConfig{"HelvixAnalyticsConfig", "", AtOnce},
      AdConfig{"AdConfig", "", AtOnce};
  static inline Value<std::vector<std::string>> HelpshiftSegmentationTags{"HelpshiftSegmentationTags"};
  // Patterns of words that nobody may write.
  static inline Value<std::string> RemoteBanWord{"RemoteBanWord", "", AtOnce},
      RemoteForbiddenWord{"RemoteForbiddenWord", "", AtOnce}, RemoteDeviceBanWord{"RemoteDeviceBanWord", "", AtOnce};
  // The variant of a test that changes the splash screen; "0" without one.
  static Value<std::string> SplashLoadingAbState(int testId) {
    return {"SplashLoadingAbState:" + std::to_string(testId), "0"};
  }

  // What single features remember.
  static inline Value<std::string> DuckRaceLastSeen{"DuckRaceLastSeenProgress", "0,0,0,0,0"},
      LastPurchasedOfferFallbackData{"LastPurchasedOfferFallbackData", "-1"};
  // This flag is set while the game sleeps in the middle of a level. When the next start finds it, the process was
  // ended there. Reading the flag also deletes it.
  static void SetUnintentionalQuitFlag(int64_t timeInMilliseconds);
  static bool TryConsumeUnintentionalQuitFlag();
};
}  // namespace game
