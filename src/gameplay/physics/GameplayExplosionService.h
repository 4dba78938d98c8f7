#pragma once
#include <array>

#include "foundation/scopes/Service.h"

namespace engine {
class Collider;
}

namespace game {
class BaseItem;

// Pushes items away from where a rocket, thunder or a super ball has struck.
class GameplayExplosionService final : public Service<GameplayExplosionService, ServiceScopeType::GameplayScope> {
 public:
  void CreateExplosion(Vec3 position, float radius, float strength, const BaseItem* ignoredItem = nullptr);

 private:
  std::array<Collider*, 42> _colliders{};
};
}  // namespace game
