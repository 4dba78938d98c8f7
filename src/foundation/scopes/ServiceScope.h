#pragma once
#include <list>
#include <memory>
#include <typeinfo>
#include <unordered_map>

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"
#include "foundation/scopes/ServiceScopeType.h"
#include "foundation/tasks/Task.h"

namespace game {
// What a scope calls on its services. Services derive from Service or ComponentService (Service.h).
class IService {
 public:
  virtual void Reset() {}    // before a restart, in the application scope only
  virtual void Destroy() {}  // once, when the scope closes; the services registered later are still alive
 protected:
  ~IService() = default;
};

// A set of services with one lifetime, their tasks, and the scene objects made for them. ScopeManager owns it.
class ServiceScope : public Life {
 public:
  ServiceScope(ServiceScopeType type, int id);

  ServiceScopeType Type() const { return _type; }
  // An id is never used twice. Code that keeps an old one can tell that its scope has been replaced.
  int ScopeId() const { return _id; }

  template <class T>
  T* GetService() const {
    const auto found = _byType.find(&typeid(T));
    return found != _byType.end() && found->second->Alive ? static_cast<T*>(found->second->Object) : nullptr;
  }
  // Registers the service under the type T, which may be one of its base classes. A second service under the same type
  // is an error.
  template <class T>
  T& RegisterService(std::unique_ptr<T> service) {
    T& registered = *service;
    Register({&typeid(T), &registered, &registered, &registered, std::move(service)});
    return registered;
  }
  // Registers a service that is a scene component. Its scene object goes on owning it.
  template <class T>
  T& RegisterService(T& service) {
    Register({&typeid(T), &service, &service, &service, nullptr});
    return service;
  }
  template <class T>
  void DeregisterService() {
    Deregister(typeid(T));
  }

  // The parent of all scene objects that belong to the scope.
  SceneObject& ScopeObject() const { return *_holder; }
  Task CreateTask(Routine routine, TaskRules rules = {}) { return _tasks.Create(std::move(routine), std::move(rules)); }

  // Raised before the tasks and services of the scope end.
  Event<> OnDestroy;

  void ResetAllServices();
  // Ends tasks, then services in the order of their registration, then the scene objects: at once or with the frame.
  void DestroyScope(bool atOnce);

 private:
  struct Entry {
    const std::type_info* Type;
    void* Object;  // the service as that type
    IService* Service;
    Ref<Life> Alive;  // a component may go before its scope
    std::unique_ptr<Life> Owned;
  };
  void Register(Entry entry);
  void Deregister(const std::type_info& type);
  static void End(Entry& entry);

  const ServiceScopeType _type;
  const int _id;
  Ref<SceneObject> _holder;
  TaskRunner _tasks;
  std::list<Entry> _services;  // in the order of their registration
  std::unordered_map<const std::type_info*, Entry*> _byType;
};
}  // namespace game
