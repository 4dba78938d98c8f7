#include "system/AndroidHapticService.h"

#include <algorithm>

#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"
#include "system/DynamicQualityService.h"

namespace game {
using enum QualityLevel;

namespace {
constexpr int Milliseconds = 5, MillisecondsWhenFolding = 20;
// By kind; for low, medium and high quality.
constexpr int Amplitudes[][3] = {{50, 100, 150}, {100, 150, 200}, {100, 200, 250},
                                 {50, 100, 150}, {100, 200, 250}, {50, 50, 100}};
}  // namespace

bool AndroidHapticService::Initialize() {
  const QualityLevel quality = DeviceUtils::GetDeviceEstimatedQuality();
  const bool canVibrate = Device::Instance().CanVibrate();
  _isHapticAvailable = quality >= QualityMedium && canVibrate;
  if (!_isHapticAvailable) {
    LogManager::LogInfo(LogTag::Haptic,
                        "Haptic is not available for this device terminating ab.\n estimated quality = {} support = {}",
                        EnumText(quality), canVibrate ? "True" : "False");
    return false;
  }
  _hapticQuality = quality;
  _qualityChanged = DynamicQualityService::Instance().OnQualityChanged.Subscribe(
      {this, [this](QualityLevel level) { _hapticQuality = std::max(level, QualityLow); }});
  return true;
}

Device::Vibration AndroidHapticService::GetHapticStrength(HapticFeedbackType type) const {
  if (!_isHapticAvailable) return {0, 0};
  const int duration = Device::Instance().About().Folds ? MillisecondsWhenFolding : Milliseconds;
  return {duration, Amplitudes[size_t(type)][size_t(_hapticQuality) - size_t(QualityLow)]};
}
}  // namespace game
