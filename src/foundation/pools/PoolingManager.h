#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/scopes/Service.h"

namespace game {
// Copies of one template that wait for their use, first in, first out.
class ObjectPool : public std::enable_shared_from_this<ObjectPool> {
 public:
  ObjectPool(SceneObject& container, PoolableObject& original) : _container(&container), _original(&original) {}

  bool IsOf(const PoolableObject& original) const { return _original == &original; }
  // False until the pool is filled or used for the first time, and again after Clear.
  bool IsInUse() const { return _isInUse; }
  // Whether the scope of the pool is still open.
  bool IsOpen() const { return bool(_container); }
  void Fill(int count);
  PoolableObject& Spawn();
  void Recycle(PoolableObject& object);
  // Destroys the copies that wait in the pool.
  void Clear();

 private:
  PoolableObject& Make();
  const Ref<SceneObject> _container;
  const Ref<PoolableObject> _original;
  std::vector<Ref<PoolableObject>> _waiting;
  bool _isInUse = false;
};

// The pools of one scope. Each scope's service of this kind fills them while the loading screen covers the scene.
class PoolingManager {
 public:
  // Makes copies in advance. A second time for the same template is an error in the log.
  void InitializePool(PoolableObject& original, int count);
  // Fills the pool of the template at that path and returns the template. Logs a warning and returns null when there is
  // none.
  PoolableObject* InitializePool(const std::string& path, int count);
  void DestroyPool(PoolableObject& original);

  // Takes a copy of the template at that path from its pool. When nobody has filled a pool for it, this logs an error
  // and makes a pool of one.
  PoolableObject& Spawn(const std::string& path, SceneObject* parent = nullptr);
  // The pool from which this scope takes copies of the template.
  std::shared_ptr<ObjectPool> PoolOf(PoolableObject& original);

  // The manager of the open scene, or that of the application when no scene is open.
  static PoolingManager& OfActiveScene();

 protected:
  PoolingManager(ServiceScopeType scope, const std::string& containerName);

 private:
  Ref<SceneObject> _container;
  std::vector<std::shared_ptr<ObjectPool>> _pools;
  std::map<std::string, std::shared_ptr<Template>> _templates;  // by path, loaded as long as their pools are open
};
}  // namespace game
