#pragma once
#include <optional>
#include <string>
#include <utility>

#include "engine/core/Math.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/scopes/Service.h"

namespace game {
// A generator that several features draw from in a fixed order. It has to be initialized before the first draw.
class RandomService {
 public:
  void Initialize(int seed);
  // With a random seed.
  void Initialize();

  int Random(int min, int max) { return Generator().Next(min, max); }
  float Random(float a, float b) { return Generator().Next(a, b); }
  void ShiftRandom(int count) { Generator().Shift(count); }
  // Each part from 0 to 1.
  Vec3 GetRandomVector();
  void Shuffle(auto& list) { ShuffleUtils::Shuffle(Generator(), list); }
  IRandom& Generator();

 protected:
  explicit RandomService(std::string purpose) : _purpose(std::move(purpose)) {}

 private:
  const std::string _purpose;
  std::optional<TarvoXorShiftRandom> _generator;
};

// Draws what a level is made of, from its tags to the place of its last item. Seeded anew with each loaded level.
class LevelGenerationRandomService final
    : public Service<LevelGenerationRandomService, ServiceScopeType::ApplicationScope>,
      public RandomService {
 public:
  LevelGenerationRandomService() : RandomService("Level generation") {}
};

// The same for rescue levels.
class RescueLevelGenerationRandomService final
    : public Service<RescueLevelGenerationRandomService, ServiceScopeType::ApplicationScope>,
      public RandomService {
 public:
  RescueLevelGenerationRandomService() : RandomService("Rescue level generation") {}
};
}  // namespace game
