/*
 * Finds the colliders within a sphere and pushes the item that owns each of them away from its
 * centre, skipping items that are being moved elsewhere and the ignored one.
 */
#include "gameplay/physics/GameplayExplosionService.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "gameplay/items/BaseItem.h"

namespace game {
void GameplayExplosionService::CreateExplosion(Vec3 position, float radius, float strength,
                                               const BaseItem* ignoredItem) {
  constexpr float usualForce = 225, leastLift = 0.15f, mostSpeed = 1.25f;
  const size_t found = Physics::Instance().OverlapSphere(position, radius, AllLayers, _colliders);
  for (size_t i = 0; i < found; ++i) {
    const SceneObject* owner = _colliders[i]->Object().Parent();
    BaseItem* item = owner ? owner->Get<BaseItem>() : nullptr;
    if (!item || item->IsRepositioning() || item == ignoredItem) continue;
    Vec3 direction = Normalized(item->Object().Position() - position);
    // Items level with or below the centre are lifted too: a y of -0.4 becomes 0.15.
    direction.y = std::max(direction.y, leastLift);
    RigidBody& body = item->Body();
    body.AddForce(direction * (strength * usualForce));
    // Keeps the direction and cuts only the speed: 5 becomes 1.25.
    if (glm::length(body.Velocity()) > mostSpeed) body.SetVelocity(Normalized(body.Velocity()) * mostSpeed);
  }
}
}  // namespace game
