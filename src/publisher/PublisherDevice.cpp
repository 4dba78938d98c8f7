#include "publisher/PublisherDevice.h"

#include <algorithm>

#include "analytics/AnalyticsAPIService.h"
#include "analytics/AnalyticsCommonDataService.h"
#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/device/KeptId.h"
#include "engine/drawing/Screen.h"
#include "foundation/app/Constants.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/AgeRules.h"
#include "system/DeviceUtils.h"

namespace game {
static std::string OrUnknown(const std::string& text) {
  return text.empty() ? PublisherDevice::Unknown : text;
}
static bool IsAmazon() {
  std::string maker = PublisherDevice::Manufacturer();
  std::ranges::transform(maker, maker.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return maker.find("amazon") != maker.npos;
}

int PublisherDevice::ClientId() {
  constexpr int phone = 3, tablet = 13, kindle = 24;
  return IsAmazon() ? kindle : Device::Instance().About().IsTablet ? tablet : phone;
}
std::string PublisherDevice::Platform() {
  return IsAmazon() ? "Amazon" : "Android";
}
std::string PublisherDevice::OperatingSystem() {
  return OrUnknown(Device::Instance().About().System);
}
std::string PublisherDevice::OperatingSystemVersion() {
  const std::string system = Constants::OSVersion();
  const size_t begin = system.find_first_of("0123456789");
  if (begin == system.npos) return "0.0";
  std::string version = system.substr(begin, system.find_first_not_of("0123456789.", begin) - begin);
  if (version.find('.') == version.npos) version += ".0";
  const auto read = Version::Parse(version);
  return read ? read->ToString() : "0.0";
}
std::string PublisherDevice::Manufacturer() {
  return OrUnknown(Device::Instance().About().Maker);
}
std::string PublisherDevice::DeviceModel() {
  return OrUnknown(Device::Instance().About().Model);
}
std::string PublisherDevice::CarrierName() {
  return OrUnknown(Device::Instance().About().Carrier);
}
std::string PublisherDevice::ConnectionType() {
  return NetworkUtils::GetConnectionType();
}
std::string PublisherDevice::PreferredLanguage() {
  return OrUnknown(Device::Instance().About().Language);
}
std::string PublisherDevice::DeviceUniqueIdentifier() {
  return KeptId("Helvix_Publishing_DeviceInfo_DeviceUniqueIdentifierKey");
}

bool PublisherDevice::MayTellAdvertisingIds() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope) &&
         !AnalyticsAPIService::IsThirdPartySharingDisabled() && !MayBeChild();
}
std::string PublisherDevice::GoogleAdvertisingId() {
  return IsAmazon() ? Unknown : OrUnknown(AnalyticsCommonDataService::Instance().AdvertisingId().value_or(""));
}

// "3.2" of "OpenGL ES 3.2 Mesa".
static std::string GraphicsApiVersion() {
  for (const std::string_view part : Split(Device::Instance().About().GraphicsVersion, " "))
    if (ParseNumber<double>(part)) return std::string(part);
  return PublisherDevice::Unknown;
}
static int BatteryChargingStatus(std::optional<bool> isCharging) {
  constexpr int unknown = 0, charging = 1, discharging = 2;
  if (!isCharging) return unknown;
  return *isCharging ? charging : discharging;
}
static Payload Size(double width, double height) {
  return Payload().Add("Width", width).Add("Height", height);
}
static std::vector<Payload> DescribeInputs(const Device::Facts& facts) {
  constexpr int touch = 1, mouse = 2, controller = 4;
  std::vector<Payload> inputs;
  const auto add = [&](int type, const std::string& name) {
    inputs.push_back(Payload()
                         .Add("DeviceControllerType", type)
                         .Add("DeviceControllerName", name)
                         .Add("ApiMethod", "engine-legacy"));
  };
  if (facts.HasMouse) add(mouse, PublisherDevice::Unknown);
  if (facts.HasTouchScreen) add(touch, PublisherDevice::Unknown);
  for (const std::string& name : facts.GameControllers) add(controller, name);
  return inputs;
}

Payload PublisherDevice::All() {
  constexpr double megabyte = 1 << 20;
  constexpr int unknownThermalState = -200;
  const Device& device = Device::Instance();
  const auto& facts = device.About();
  const auto& screen = Screen::Instance();
  const std::vector<std::string> none;
  const Payload size = Size(screen.Width(), screen.Height());
  const double dpi = double(facts.DotsPerInch);
  const auto [batteryPercent, isCharging] = device.Battery();
  const double freeMemory = double(device.FreeMemory()) / megabyte;
  const std::string data = Engine::Instance().Options().Data;
  const Payload storage = Payload()
                              .Add("RemainingSizeInBytes", std::to_string(device.FreeDiskSpace(data)))
                              .Add("TotalSizeInBytes", std::to_string(device.DiskSize(data)))
                              .Add("IsExternalStorage", false);
  return Payload()
      .Add("CarrierName", CarrierName())
      .Add("ConnectionType", ConnectionType())
      .Add("LocaleCode", PreferredLanguage())
      .Add("PreferredLanguage", PreferredLanguage())
      .Add("TimeZone", Constants::InitialTimeZoneInfo())
      .Add("AreRemoteNotificationsEnabled", std::nullopt)
      .Add("AreNotificationsDisplayed", std::nullopt)
      .Add("FormFactor", facts.IsTablet ? 2 : 3)
      .Add("ClientId", ClientId())
      .Add("OperatingSystem", OperatingSystem())
      .Add("Platform", Platform())
      .Add("Manufacturer", Manufacturer())
      .Add("DeviceModel", DeviceModel())
      .Add("UserAgent", fmt::format("{}/{} @{}; U; {}; {}_", Constants::AppName(), Constants::GameVersion().ToString(),
                                    Constants::CurrentPlatform, OperatingSystem(), DeviceModel()))
      .Add("OperatingSystemVersion", OperatingSystemVersion())
      .Add("GPUManufacturer", OrUnknown(facts.GraphicsMaker))
      .Add("GPUArchitecture", 0)
      .Add("GPUName", OrUnknown(facts.GraphicsName))
      .Add("GPUMemorySize", facts.GraphicsMegabytes)
      .Add("GPUMemoryType", 0)
      .Add("GPUDriverVersion", Unknown)
      .Add("GPUDriverList", Unknown)
      .Add("GraphicsApiName", "open_gl")
      .Add("GraphicsApiVersion", GraphicsApiVersion())
      .Add("GraphicsApiFeatureLevel", Unknown)
      .Add("AudioDevices", none)
      .Add("AudioPrimaryInputDevice", Unknown)
      .Add("AudioPrimaryOutputDevice", Unknown)
      .Add("AudioPrimaryOutputChannels", Unknown)
      .Add("CPUManufacturerName", OrUnknown(facts.ProcessorMaker))
      .Add("CPUArchitectureName", OrUnknown(facts.ProcessorKind))
      .Add("CPUProcessorName", OrUnknown(facts.ProcessorName))
      .Add("CPUMaxClockSpeedInMhz", facts.ProcessorMegahertz)
      .Add("CPUNumberOfPhysicalCores", facts.ProcessorCores)
      .Add("CPUNumberOfLogicalCores", facts.Processors)
      .Add("CPULoadPercentage", -1)
      .Add("DeviceBatteryLevelPercentage", batteryPercent)
      .Add("DevicePowerMode", 0)
      .Add("DeviceBatteryChargingStatus", BatteryChargingStatus(isCharging))
      .Add("DisplayCount", facts.Displays)
      .Add("VirtualScreenSize", size)
      .Add("MainDisplaySize", size)
      .Add("MainDisplayPhysicalSize", dpi > 0 ? Size(screen.Width() / dpi, screen.Height() / dpi) : Size(0, 0))
      .Add("MainDisplayNotchFrame", Payload().Add("X", 0).Add("Y", 0).Add("Width", 0).Add("Height", 0))
      .Add("MainDisplayDpi", dpi)
      .Add("MainDisplayRefreshRate", facts.RefreshRate)
      .Add("ScreenHeight", screen.Height())
      .Add("ScreenWidth", screen.Width())
      .Add("ScreenDpi", dpi)
      .Add("ScreenBrightness", 0)
      .Add("DeviceMemoryMB", facts.MemoryMegabytes)
      .Add("CurrentMemoryMB", double(facts.MemoryMegabytes) - freeMemory)
      .Add("RemainingMemoryMB", freeMemory)
      .Add("MemoryUtilizationInfo", Payload())
      .Add("PhysicalMemoryInfos", none)
      .Add("TemperatureInCelsius", 0)
      .Add("ThermalState", unknownThermalState)
      .Add("PersistentDataPath", data)
      .Add("DeviceStorageInfos", std::vector{storage})
      .Add("DeviceControllerInfos", DescribeInputs(facts))
      .Add("DeviceUniqueIdentifier", DeviceUniqueIdentifier())
      .Add("IsAdTrackingEnabled", MayTellAdvertisingIds())
      .Add("AndroidId", Unknown)
      .Add("GoogleAdvertisingId", MayTellAdvertisingIds() ? GoogleAdvertisingId() : Unknown)
      .Add("GoogleAppSetId", Unknown);
}
}  // namespace game
