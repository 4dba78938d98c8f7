#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/drawing/Sorting.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"

namespace engine {
class Renderer;
}

namespace game {
class ObjectPool;

// Base of views and effects that come and go in numbers. Between two uses they wait, switched off, in a pool. Spawn()
// hands one out.
class PoolableObject : public Component {
 public:
  // Whoever overrides one of these calls it as well.
  void Created() override;
  virtual void OnSpawn();    // each time it is handed out
  virtual void OnRecycle();  // each time it goes back

  // Puts it back where it came from.
  void Recycle();
  bool IsInPool() const { return _isInPool; }
  // Changes with every use: who keeps it can tell that the object is no longer the one it was.
  uint64_t InstanceId() const { return Object().Id() << 32 | _uses; }

 private:
  friend class ObjectPool;
  friend class PoolingManager;
  friend PoolableObject& SpawnObject(PoolableObject& original, SceneObject* parent);
  struct Place {
    Ref<Renderer> Of;
    SortingLayer Layer;
    int Order;
  };

  std::shared_ptr<ObjectPool> _pool;  // of a template: where copies of it are taken from
  std::vector<Place> _sorting;        // in which it was made
  uint32_t _uses = 0;
  bool _isInPool = false;
};

// A copy of the template from its pool: the one that was set up for it, else one of the scene that is open. With a
// parent it stands at the parent's place.
PoolableObject& SpawnObject(PoolableObject& original, SceneObject* parent);
template <class T>
T& Spawn(T& original, SceneObject* parent = nullptr) {
  return static_cast<T&>(SpawnObject(original, parent));
}
}  // namespace game
