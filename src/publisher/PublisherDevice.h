#pragma once
#include <string>

#include "analytics/Payload.h"

namespace game {
// What the publisher's kit knows of the device, in the words of the publisher's services.
class PublisherDevice {
 public:
  static constexpr const char* Unknown = "Unknown";

  // The publisher's number for this kind of device: 3 for a phone, 13 for a tablet.
  static int ClientId();
  static std::string Platform();  // "Android"
  static std::string OperatingSystem();
  static std::string OperatingSystemVersion();  // "0.0" if the system does not say it as numbers
  static std::string Manufacturer();
  static std::string DeviceModel();
  static std::string CarrierName();
  static std::string ConnectionType();
  static std::string PreferredLanguage();
  // The random id of this installation.
  static std::string DeviceUniqueIdentifier();

  // Whether the publisher may learn by which ids advertisers know the device.
  static bool MayTellAdvertisingIds();
  static std::string GoogleAdvertisingId();

  // All facts by their names. Those that only a phone has are "Unknown", 0 or absent.
  static Payload All();
};
}  // namespace game
