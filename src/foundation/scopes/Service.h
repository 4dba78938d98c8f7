#pragma once
#include "engine/core/TypeName.h"
#include "engine/scene/Component.h"
#include "foundation/scopes/ScopeManager.h"

namespace game {
// Base of a service of which one exists in its home scope. The first Instance() makes it, with its default constructor:
//   class LifeService : public Service<LifeService, ServiceScopeType::ApplicationScope> { ... };
// docs/services.md shows how services are written and tested.
template <class T, ServiceScopeType Home>
class Service : public RoutineOwner, public IService {
 public:
  // Fails while the home scope is closed.
  static T& Instance(std::source_location place = std::source_location::current()) {
    ServiceScope& scope = ScopeManager::Instance().HomeOf(typeid(T), Home, place);
    if (T* found = scope.template GetService<T>()) return *found;
    return scope.RegisterService(std::make_unique<T>());
  }
  // Null when nobody has made it yet or the home scope is closed.
  static T* Find() { return ScopeManager::FindService<T>(Home); }
};

// Base of a service that is a scene component. It registers itself when its object is created.
template <class T, ServiceScopeType Home>
class ComponentService : public Component, public IService {
 public:
  // Fails when there is none.
  static T& Instance(std::source_location place = std::source_location::current()) {
    T* found = ScopeManager::Instance().HomeOf(typeid(T), Home, place).template GetService<T>();
    // The text is made only on failure, because services are asked for in every frame.
    if (!found) Assert(false, "no object carries the service " + TypeName(typeid(T)), place);
    return *found;
  }
  static T* Find() { return ScopeManager::FindService<T>(Home); }

  void Created() final {
    ScopeManager::Instance().HomeOf(typeid(T), Home).RegisterService(static_cast<T&>(*this));
    Registered();
  }
  // Services override this instead of Created().
  virtual void Registered() {}
};
}  // namespace game
