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
  // A class that overrides one of these must call the base version as well.
  void Created() override;
  virtual void OnSpawn();    // each time it is handed out
  virtual void OnRecycle();  // each time it goes back

  // Returns the object to its pool.
  void Recycle();
  bool IsInPool() const { return _isInPool; }
  // Changes with every use. Code that keeps a reference can compare it to notice that the object was recycled and
  // handed out again.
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

  std::shared_ptr<ObjectPool> _pool;  // copies of a template are taken from its pool, and go back there
  std::vector<Place> _sorting;        // the layers and orders of its renderers when it was made
  uint32_t _uses = 0;
  bool _isInPool = false;
};

// Takes a copy of the template from its pool: from the pool that was set up for the template, or else from a pool of
// the open scene. With a parent, the copy stands at the position of the parent.
PoolableObject& SpawnObject(PoolableObject& original, SceneObject* parent);
template <class T>
T& Spawn(T& original, SceneObject* parent = nullptr) {
  return static_cast<T&>(SpawnObject(original, parent));
}
}  // namespace game
