/*
 * Answers questions about the build from the settings section "App", and about the device from the
 * engine's Device and Clock. No answer is kept here; it is worked out at each call. The tracking
 * status builds on IOSVersion, whose zero for other systems counts as older than any limit.
 */
#include "foundation/app/Constants.h"

#include <fmt/chrono.h>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "foundation/app/Settings.h"
#include "foundation/texts/LocalizationUtils.h"

namespace game {
namespace {
struct AppSettings : Record {
  std::string Name = "Gearloom", Identifier, Vendor, Version = "1.0.0", StoreUrl;
  FIELDS(Record, Name, Identifier, Vendor, Version, StoreUrl)
};
AppSettings App() {
  return Settings::Section<AppSettings>("App");
}
}  // namespace

std::string Constants::AppName() {
  return App().Name;
}
std::string Constants::AppIdentifier() {
  return App().Identifier;
}
std::string Constants::VendorName() {
  return App().Vendor;
}
Version Constants::GameVersion() {
  const auto version = Version::Parse(App().Version);
  Assert(version.has_value(), "Settings/App.json: Version is no version");
  return *version;
}
std::string Constants::StoreUrl() {
  return App().StoreUrl;
}

int Constants::AndroidSDKVersion() {
  return Device::Instance().About().SystemLevel;
}
Version Constants::IOSVersion() {
  constexpr std::string_view name = "iOS ";
  const std::string& system = Device::Instance().About().System;
  // "iOS 17.2" gives 17.2; another system, or a number that cannot be parsed, gives the default
  // Version.
  return system.starts_with(name) ? Version::Parse(system.substr(name.size())).value_or(Version()) : Version();
}
ATTAuthorizationStatus Constants::CurrentATTAuthorizationStatus() {
  constexpr Version minATTVersion{14, 5};
  // 14.4 needs no permission, and from 14.5 on the device is asked.
  return IOSVersion() < minATTVersion ? ATTAuthorizationStatus::NotRequired
                                      : Device::Instance().TrackingAuthorizationStatus();
}
std::string Constants::OSVersion() {
  const std::string& system = Device::Instance().About().System;
  // Without a bracket, find returns npos and substr keeps the whole text.
  return system.substr(0, system.find('('));
}
std::string Constants::OSVersionString() {
  return fmt::format("Android SDK {}", AndroidSDKVersion());
}

std::string Constants::InitialTimeZoneInfo() {
  const auto offset = Clock::Instance().StandardOffset();
  // The sign is set apart and the absolute value formatted, so minus three and a half hours
  // becomes "-03:30".
  return (offset.count() < 0 ? '-' : '+') + fmt::format("{:%H:%M}", std::chrono::abs(offset));
}

Language Constants::DeviceLanguage() {
  const int index = LocalizationUtils::GetLanguageIndex(Device::Instance().About().Language);
  // The index is cast, so the values of Language must keep the order of GetLanguageIndex.
  return index < 0 ? Language::English : Language(index);
}

// Some systems report a region of several countries by its number: 150 is Europe.
std::string Constants::RegionName() {
  const std::string& country = Device::Instance().About().Country;
  if (country.empty()) return std::string(Unknown);
  if (country.size() == 2) return country;
  // Any other code that is not of two letters counts as "US", for example "419".
  return country == "150" ? "DE" : "US";
}

int Constants::CalculateBundleVersion(std::string_view text) {
  // A suffix is cut off first: "3.4.5-beta" gives 5 + 4 * 1000 + 2 * 1'000'000 = 2004005. Majors 0
  // and 1 both add nothing. Minor and build must stay below 1000, or different versions could
  // share a number.
  const auto version = Version::Parse(text.substr(0, text.find('-')));
  Assert(version.has_value(), "not a version: " + std::string(text));
  return version->Build + version->Minor * 1000 + std::max(version->Major - 1, 0) * 1'000'000;
}
}  // namespace game
