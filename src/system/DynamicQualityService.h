#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"
#include "system/QualityLevel.h"

namespace game {
// Asks less of the device when the game stutters, and more when it has run smoothly for a minute.
class DynamicQualityService final : public Service<DynamicQualityService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Starts to watch every frame, until the process ends.
  void Initialize();
  // Sets the level without raising an event.
  void ChangeQuality(QualityLevel level);
  // Return false when the quality is already the lowest or the highest.
  bool TryDecreaseQualityByOneLevel() { return TryChangeBy(-1); }
  bool TryIncreaseQualityByOneLevel() { return TryChangeBy(1); }

  Event<QualityLevel> OnQualityChanged;

 private:
  // Fast and slow frames since the last decision. A few frames in between are forgiven; then the count begins anew.
  struct Counts {
    int Low = 0, High = 0, LowGrace = 10, HighGrace = 10;
  };
  Routine Watch();
  void Count(int framesPerSecond);
  bool TryChangeBy(int step);

  QualityLevel _qualityLevel = QualityLevel::QualityHigh;
  Counts _counts;
  bool _isWatching = false;
};
}  // namespace game
