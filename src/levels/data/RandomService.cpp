#include "levels/data/RandomService.h"

#include <limits>

#include "engine/core/Random.h"
#include "foundation/logging/LogManager.h"

namespace game {
void RandomService::Initialize(int seed) {
  _generator.emplace(seed);
  LogManager::LogInfo(LogTag::Debug, "{} random generator initialized with seed: {}.", _purpose, seed);
}

void RandomService::Initialize() {
  Initialize(engine::Random::Instance().Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

IRandom& RandomService::Generator() {
  Assert(_generator.has_value(), "a random service was used before it had a seed");
  return *_generator;
}

Vec3 RandomService::GetRandomVector() {
  // One after the other: the order in which a call evaluates its arguments is up to the compiler.
  const float x = Random(0.f, 1.f), y = Random(0.f, 1.f), z = Random(0.f, 1.f);
  return {x, y, z};
}
}  // namespace game
