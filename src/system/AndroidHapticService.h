#pragma once
#include "engine/core/Event.h"
#include "engine/device/Device.h"
#include "foundation/scopes/Service.h"
#include "system/QualityLevel.h"

namespace game {
enum class HapticFeedbackType { Light, Medium, Heavy, Soft, Rigid, Selection };

// How a phone plays each kind of pulse. Cheap motors buzz instead of clicking, so weak devices get no pulses, and busy
// devices weaker ones.
class AndroidHapticService final : public Service<AndroidHapticService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Returns false when this device gets no pulses.
  bool Initialize();
  // Returns a vibration of no length when the device gets no pulses.
  Device::Vibration GetHapticStrength(HapticFeedbackType type) const;

 private:
  bool _isHapticAvailable = false;
  QualityLevel _hapticQuality = QualityLevel::QualityLow;
  Subscription _qualityChanged;
};
}  // namespace game
