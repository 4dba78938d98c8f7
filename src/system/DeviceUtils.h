#pragma once
#include <string>
#include <string_view>

#include "system/QualityLevel.h"

namespace game {
class DeviceUtils {
 public:
  // Estimated from the device's memory and processors. Never the lowest quality, which only a slow game brings about.
  static QualityLevel GetDeviceEstimatedQuality();
  static void SetEstimatedQuality();
  // Fine screens get a coarser picture, once at the start: nobody sees the difference, and it is drawn faster.
  static void DecreaseResolutionIfRequired();
};

class NetworkUtils {
 public:
  static bool IsThereConnection();
  // "wifi", "mobile" or "offline".
  static std::string GetConnectionType();
};

class MD5Utils {
 public:
  // 32 digits in lower case.
  static std::string Md5Sum(std::string_view bytes);
};
class Sha256Utils {
 public:
  // 64 digits in lower case.
  static std::string Sha256Sum(std::string_view bytes);
};
}  // namespace game
