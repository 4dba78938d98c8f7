#include "events/spacetrip/board/SpaceTripRandomService.h"

#include <climits>

#include "engine/core/Random.h"
#include "foundation/logging/LogManager.h"

namespace game {
void SpaceTripRandomService::SetupRandom() {
  const int seed = engine::Random::Instance().Int(INT_MIN, INT_MAX);
  _randomGenerator = TarvoXorShiftRandom(seed == 0 ? 1 : seed);  // 0 draws only zeros
  LogManager::LogInfo(LogTag::SpaceTrip, "Space Trip random generator initialized with seed: {0}.", seed);
}
}  // namespace game
