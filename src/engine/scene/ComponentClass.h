#pragma once
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/scene/FieldReaders.h"

namespace engine {
// What the engine knows of a class of components.
struct ComponentClass {
  ComponentClass(std::string name, std::type_index type, std::unique_ptr<Component> (*make)(),
                 void (*list)(Component&, FieldList&), bool hasUpdate, bool hasLateUpdate, int order,
                 std::source_location source)
      : Name(std::move(name)),
        Type(type),
        Make(make),
        List(list),
        HasUpdate(hasUpdate),
        HasLateUpdate(hasLateUpdate),
        Order(order),
        Source(source) {}

  std::string Name;
  std::type_index Type;
  std::unique_ptr<Component> (*Make)();
  void (*List)(Component& example, FieldList& list);
  bool HasUpdate, HasLateUpdate;  // whether the class overrides these hooks; others are not called
  int Order;                      // classes with a lower one are updated first
  std::source_location Source;    // of its COMPONENT line

  const std::vector<Field>& Fields() const;
  // Runs a hook of a component of this class. An error is logged with the class, the hook and the source file.
  template <class F>
  bool CallHook(const char* hook, F&& call) const {
    return Guarded([&] { return Name + "." + hook + " in " + PlaceText(Source); }, call);
  }

  static const ComponentClass* Find(std::string_view name);
  static const ComponentClass& Of(std::type_index type);  // throws for a class that was never registered
  static int Register(ComponentClass added);

 private:
  mutable std::unique_ptr<const std::vector<Field>> _fields;
};

template <class T>
int RegisterComponent(const char* name, int order = 0, std::source_location source = std::source_location::current()) {
  const auto create = [] { return std::unique_ptr<Component>(new T); };
  const auto listFields = [](Component& example, FieldList& list) { static_cast<T&>(example).ListFields(list); };
  return ComponentClass::Register({name, typeid(T), create, listFields,
                                   !std::is_same_v<decltype(&T::Update), void (Component::*)()>,
                                   !std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>, order, source});
}

// Registers a class of components. Each source file of a component has one such line: COMPONENT(PauseDialog). With a
// second argument below 0 the class is updated before the others, with one above 0 after them.
#define COMPONENT(Class, ...)                           \
  [[maybe_unused]] static const int Registered##Class = \
      ::engine::RegisterComponent<Class>(#Class __VA_OPT__(, ) __VA_ARGS__)
}  // namespace engine
