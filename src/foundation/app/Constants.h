#pragma once
#include <string>
#include <string_view>

#include "engine/texts/Texts.h"
#include "foundation/Namespace.h"
#include "foundation/app/Version.h"

namespace engine {
enum class ATTAuthorizationStatus;
}

namespace game {
// What this build and this device are.
class Constants {
 public:
  // The server knows the game on phones only, so a desktop says the same. A build for iPhones needs "ios" here.
  static constexpr std::string_view CurrentPlatform = "android";
  static constexpr std::string_view Unknown = "UNKNOWN";
  static constexpr int SecondsInAMinute = 60, OneHourInSeconds = 3600, OneDayInSeconds = 86400;

  static std::string AppName();
  static std::string AppIdentifier();  // by which phones and stores know the game, whatever its name
  static std::string VendorName();     // who publishes the game
  static Version GameVersion();
  // The game's page in the store.
  static std::string StoreUrl();

  static int AndroidSDKVersion();
  // Of an iPhone's system; 0.0 on other phones.
  static Version IOSVersion();
  // Whether the player lets the game follow him through other apps. Newer iPhones ask him; elsewhere it is not required.
  static ATTAuthorizationStatus CurrentATTAuthorizationStatus();
  // The version of the operating system, without the details in brackets.
  static std::string OSVersion();
  static std::string OSVersionString();
  // The time zone without daylight saving, as "+03:00".
  static std::string InitialTimeZoneInfo();
  // The system's language, or English if the game does not speak it.
  static Language DeviceLanguage();
  // Two letters of the country, or Unknown.
  static std::string RegionName();
  // One number for a version text: 2004005 for "3.4.5".
  static int CalculateBundleVersion(std::string_view version);
};
}  // namespace game
