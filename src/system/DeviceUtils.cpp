/*
 * Gathers what the game asks of the device: a quality level, a smaller resolution, the kind of
 * network, and digests of bytes. SetEstimatedQuality hands the estimate to DynamicQualityService,
 * which may change the level later. The two digest classes share one helper and differ only in the
 * algorithm they pass.
 */
#include "system/DeviceUtils.h"

#include <openssl/evp.h>

#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "foundation/logging/LogManager.h"
#include "system/DynamicQualityService.h"

namespace game {
QualityLevel DeviceUtils::GetDeviceEstimatedQuality() {
  const Device::Facts& device = Device::Instance().About();
  const int memory = device.MemoryMegabytes, processors = device.Processors, graphics = device.GraphicsMegabytes;
  LogManager::LogInfo(LogTag::Device, "System Memory: {}MB | Processor Count: {} | Graphics Memory: {}MB", memory,
                      processors, graphics);
  // All three values must reach a level's limits, so the weakest one decides: 8000 MB of memory
  // and 8 processors with 1500 MB for graphics still give QualityLow.
  if (memory >= 6000 && processors >= 6 && graphics >= 4000) return QualityLevel::QualityHigh;
  const bool isMedium = memory >= 4000 && processors >= 4 && graphics >= 2000;
  return isMedium ? QualityLevel::QualityMedium : QualityLevel::QualityLow;
}
void DeviceUtils::SetEstimatedQuality() {
  DynamicQualityService::Instance().ChangeQuality(GetDeviceEstimatedQuality());
}
void DeviceUtils::DecreaseResolutionIfRequired() {
  constexpr int leastWidth = 800;
  auto& screen = Screen::Instance();
  if (!Device::Instance().About().HasFineScreen || screen.Width() <= leastWidth) return;
  // A width of 1080 becomes 864, while 900 would become 720 and is held at 800.
  const int width = std::max(int(RoundHalfEven(screen.Width() * 0.8)), leastWidth);
  const float share = float(width) / float(screen.Width());
  // The safe area is read before SetSize, because `share` relates the new width to the old one and
  // must be applied to the old rectangle.
  const Rect safe = screen.SafeArea();
  // Multiplying before dividing keeps the whole-number arithmetic exact enough: 2400 * 864 / 1080
  // is 1920, whereas 864 / 1080 alone would be 0.
  screen.SetSize(width, screen.Height() * width / screen.Width());
  screen.SetSafeArea({safe.X * share, safe.Y * share, safe.Width * share, safe.Height * share});
  LogManager::LogInfo(LogTag::Device, "Screen resolution updated as: {0}x{1}", screen.Width(), screen.Height());
}

bool NetworkUtils::IsThereConnection() {
  return Device::Instance().Network() != Reachability::None;
}
std::string NetworkUtils::GetConnectionType() {
  switch (Device::Instance().Network()) {
    case Reachability::LocalNetwork:
      return "wifi";
    case Reachability::CarrierData:
      return "mobile";
    case Reachability::None:
      break;
  }
  return "offline";
}

// The buffer holds the largest digest OpenSSL makes; `length` tells how many of its bytes were
// written, and each becomes two digits, with a leading zero where needed.
static std::string Digest(std::string_view bytes, const EVP_MD* kind) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  Assert(EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr) == 1, "no such digest on this system");
  std::string text;
  for (unsigned i = 0; i < length; ++i) text += fmt::format("{:02x}", digest[i]);
  return text;
}
std::string MD5Utils::Md5Sum(std::string_view bytes) {
  return Digest(bytes, EVP_md5());
}
std::string Sha256Utils::Sha256Sum(std::string_view bytes) {
  return Digest(bytes, EVP_sha256());
}
}  // namespace game
