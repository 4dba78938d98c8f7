/*
 * Remembers how the renderers of an object were sorted when it was made, undoes changes of sorting
 * and pose when it goes back, and returns it to the pool it came from.
 */
#include "foundation/pools/PoolableObject.h"

#include "engine/drawing/Renderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingManager.h"

namespace game {
COMPONENT(PoolableObject);

void PoolableObject::Created() {
  for (Renderer* renderer : Object().GetAllInTree<Renderer>())
    _sorting.push_back({renderer, renderer->Layer(), renderer->Order()});
}

void PoolableObject::OnSpawn() {
  Object().SetLocalScale(1);
}

void PoolableObject::OnRecycle() {
  for (const Place& place : _sorting)
    if (Renderer* renderer = place.Of.Get()) {
      renderer->SetLayer(place.Layer);
      renderer->SetOrder(place.Order);
    }
  Object().SetPose(Vec3(0), Quat(1, 0, 0, 0));
}

void PoolableObject::Recycle() {
  if (_isInPool)
    return LogManager::LogWarning(LogTag::Pooling, "Can't recycle object with name {}. It is already in pool.",
                                  Object().Name());
  if (!_pool) Assert(false, Object().Name() + " came from no pool");
  // This copy of the pointer keeps the pool alive through the call. Once the pool's scope has
  // closed, the object is destroyed instead.
  const auto pool = _pool;
  if (pool->IsOpen())
    pool->Recycle(*this);
  else
    Object().Destroy();
}
}  // namespace game
