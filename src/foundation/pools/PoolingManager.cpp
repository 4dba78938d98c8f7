/*
 * Hands out copies of templates and takes them back for reuse. SpawnObject uses the pool noted on
 * the template, or has PoolOf find or make one in the manager of the open scene. The pool then
 * gives the copy that has waited longest, or makes a new one. Each copy keeps a pointer to its
 * pool, through which it returns.
 */
#include "foundation/pools/PoolingManager.h"

#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/scopes/GameScene.h"

namespace game {
PoolableObject& ObjectPool::Make() {
  PoolableObject& made = Instantiate(*_original, _container.Get());
  // The copy shares ownership of the pool, so it can still ask whether the pool is open after the
  // manager is gone.
  made._pool = shared_from_this();
  made.Object().SetName(_original->Object().Name() + "(Pooled)");
  made.Object().SetActive(false);
  return made;
}

void ObjectPool::Fill(int count) {
  _isInUse = true;
  for (int i = 0; i < count; ++i) _waiting.push_back(&Make());
}

PoolableObject& ObjectPool::Spawn() {
  _isInUse = true;
  std::erase(_waiting, nullptr);  // waiting copies may have been destroyed
  // A new copy does not enter the list, so the next line erases only a copy that was waiting.
  PoolableObject* object = _waiting.empty() ? &Make() : _waiting.front().Get();
  if (!_waiting.empty()) _waiting.erase(_waiting.begin());
  object->Object().SetActive(true);
  // Recycle counts up too: the first use has 1, the wait after it 2, the second use 3. An
  // InstanceId kept from the first use matches neither of the others.
  ++object->_uses;
  object->_isInPool = false;
  object->OnSpawn();
  return *object;
}

void ObjectPool::Recycle(PoolableObject& object) {
  object.OnRecycle();
  ++object._uses;
  object._isInPool = true;
  object.Object().SetParent(_container.Get());
  // Set after the change of parent, so that it counts from the container.
  object.Object().SetLocalPosition(Vec3(0));
  object.Object().SetActive(false);
  // Clear may have lowered the flag while this copy was still out.
  _isInUse = true;
  _waiting.push_back(&object);
}

void ObjectPool::Clear() {
  // The list is emptied first, so nothing that a Destroy sets off can change it during the loop.
  // Copies in use are not touched.
  for (const auto& object : std::exchange(_waiting, {}))
    if (object) object->Object().Destroy();
  _isInUse = false;
}

// The container lies out of sight, because new copies are active for a moment before they are switched off.
PoolingManager::PoolingManager(ServiceScopeType scope, const std::string& containerName)
    : _container(&SceneObject::Create(containerName, &ScopeManager::Instance().GetServiceScope(scope)->ScopeObject())) {
  _container->SetPosition({100, 100, 0});
}

std::shared_ptr<ObjectPool> PoolingManager::PoolOf(PoolableObject& original) {
  for (const auto& pool : _pools)
    if (pool->IsOf(original)) return original._pool = pool;
  return original._pool = _pools.emplace_back(std::make_shared<ObjectPool>(*_container, original));
}

void PoolingManager::InitializePool(PoolableObject& original, int count) {
  const auto pool = PoolOf(original);
  if (pool->IsInUse())
    return LogManager::LogError(LogTag::Pooling, "Pool of {} already initialized!", original.Object().Name());
  pool->Fill(count);
}

PoolableObject* PoolingManager::InitializePool(const std::string& path, int count) {
  // A failed load leaves a null entry here, and a later call tries to load again.
  auto& found = _templates[path];
  if (!found) found = Resources::Instance().Load<Template>(path);
  PoolableObject* original = found ? found->Root->Get<PoolableObject>() : nullptr;
  if (original && PoolOf(*original)->IsInUse())
    LogManager::LogError(LogTag::Pooling, "Tried to initialize already initialized pool particle {}", path);
  else if (original)
    InitializePool(*original, count);
  else
    LogManager::LogWarning(LogTag::Pooling, "No pool for {}: there is no such template, or it cannot be pooled", path);
  return original;
}

PoolableObject& PoolingManager::Spawn(const std::string& path, SceneObject* parent) {
  if (!_templates.contains(path)) {
    LogManager::LogError(LogTag::Pooling,
                         "Pool object spawn called before pool initialize for {}. Initializing pool manually...", path);
    InitializePool(path, 1);
  }
  const auto& found = _templates[path];
  Assert(found && found->Root->Get<PoolableObject>(), "there is nothing to take from the pool at " + path);
  return SpawnObject(*found->Root->Get<PoolableObject>(), parent);
}

void PoolingManager::DestroyPool(PoolableObject& original) {
  const auto pool = PoolOf(original);
  if (!pool->IsInUse())
    LogManager::LogError(LogTag::Pooling, "Pool of {} couldn't be destroyed because it was not initialized!",
                         original.Object().Name());
  pool->Clear();
}

PoolingManager& PoolingManager::OfActiveScene() {
  const GameScene* scene = GameScene::Open();
  return scene ? scene->Pools() : ApplicationPoolingService::Instance();
}

PoolableObject& SpawnObject(PoolableObject& original, SceneObject* parent) {
  // A template still points to its last pool after that scope has closed; a pool of the open scene
  // then takes its place. A pool that is open is kept, whichever scope it belongs to.
  if (!original._pool || !original._pool->IsOpen()) PoolingManager::OfActiveScene().PoolOf(original);
  PoolableObject& spawned = original._pool->Spawn();
  if (parent) {
    spawned.Object().SetParent(parent);
    spawned.Object().SetLocalPosition(Vec3(0));
    spawned.Object().SetLocalRotation(Quat(1, 0, 0, 0));
  }
  return spawned;
}
}  // namespace game
