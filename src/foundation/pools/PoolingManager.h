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
  // False before it was filled or used, and after it was cleared.
  bool IsInUse() const { return _isInUse; }
  // Its scope is still there.
  bool IsOpen() const { return bool(_container); }
  void Fill(int count);
  PoolableObject& Spawn();
  void Recycle(PoolableObject& object);
  // Destroys those that wait.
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
  // Of the template at that path, which it returns; null, with a warning, where there is none.
  PoolableObject* InitializePool(const std::string& path, int count);
  void DestroyPool(PoolableObject& original);

  // An effect by its path. Without a pool: an error in the log, and a pool of one.
  PoolableObject& Spawn(const std::string& path, SceneObject* parent = nullptr);
  // Where copies of this template are taken from in this scope.
  std::shared_ptr<ObjectPool> PoolOf(PoolableObject& original);

  // That of the scene which is open, else the application's.
  static PoolingManager& OfActiveScene();

 protected:
  PoolingManager(ServiceScopeType scope, const std::string& containerName);

 private:
  Ref<SceneObject> _container;
  std::vector<std::shared_ptr<ObjectPool>> _pools;
  std::map<std::string, std::shared_ptr<Template>> _templates;  // by path, loaded as long as their pools are open
};
}  // namespace game
