/*
 * Keeps services in a list, in the order they came, and finds them through a map from type to list
 * entry. Deregister and DestroyScope share End, which lets a living service clean up and hands an
 * owned one to the scene for later destruction. Closing takes the tasks first, then the services,
 * then the holder object.
 */
#include "foundation/scopes/ServiceScope.h"

#include "engine/core/TypeName.h"
#include "engine/scene/Scene.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"

namespace game {
ServiceScope::ServiceScope(ServiceScopeType type, int id)
    : _type(type), _id(id), _holder(&SceneObject::Create(EnumText(type))) {}

void ServiceScope::Register(Entry entry) {
  if (const auto known = _byType.find(entry.Type); known != _byType.end()) {
    Assert(!known->second->Alive,
           fmt::format("a second {} was registered in {}", TypeName(*entry.Type), EnumText(_type)));
    // Only an entry whose service is already gone gets here, so End calls nothing and the type
    // becomes free again.
    Deregister(*entry.Type);
  }
  // The map can point into the list because a std::list never moves its elements.
  _byType[entry.Type] = &_services.emplace_back(std::move(entry));
}

void ServiceScope::Deregister(const std::type_info& type) {
  const auto known = _byType.find(&type);
  if (known == _byType.end()) return;
  Entry* entry = known->second;
  End(*entry);
  _byType.erase(&type);
  _services.remove_if([entry](const Entry& e) { return &e == entry; });
}

void ServiceScope::End(Entry& entry) {
  if (!entry.Alive) return;
  try {
    entry.Service->Destroy();
  } catch (...) {
    // The error stops here, so that one failing service does not keep the others from ending.
    LogManager::ReportError(LogTag::Scope, "Exception occured on {} destroy! Exception: {}", TypeName(*entry.Type),
                            CaughtText());
  }
  if (!entry.Owned) return;
  // The service's own code may be closing the scope. So only its callbacks end at once, and the object is destroyed
  // later.
  entry.Owned->EndLife();
  Scene::Instance().Bury(std::move(entry.Owned));
}

void ServiceScope::ResetAllServices() {
  // Services that are made during the loop need no reset.
  const size_t count = _services.size();
  auto entry = _services.begin();
  for (size_t i = 0; i < count; ++i, ++entry)
    if (entry->Alive) Guarded("reset of " + TypeName(*entry->Type), [&] { entry->Service->Reset(); });
}

void ServiceScope::DestroyScope(bool atOnce) {
  _tasks.Destroy();
  for (Entry& entry : _services) End(entry);
  if (SceneObject* holder = _holder.Get()) atOnce ? holder->DestroyNow() : holder->Destroy();
}
}  // namespace game
