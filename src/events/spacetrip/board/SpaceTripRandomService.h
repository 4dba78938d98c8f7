#pragma once
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/scopes/Service.h"

namespace game {
// The chance on the space trip's board. Each shot begins anew, with a seed that stands in the log.
class SpaceTripRandomService final : public Service<SpaceTripRandomService, ServiceScopeType::ApplicationScope> {
 public:
  SpaceTripRandomService() { SetupRandom(); }
  void SetupRandom();
  // From `min` to below `max`.
  float Random(float min, float max) { return min + float(_randomGenerator.NextDouble()) * (max - min); }

 private:
  TarvoXorShiftRandom _randomGenerator{1};
};
}  // namespace game
