#pragma once
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/scopes/Service.h"

namespace game {
// The random numbers of the space trip's board. Each shot begins with a new seed, which is logged.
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
