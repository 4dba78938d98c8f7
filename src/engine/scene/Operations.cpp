/*
 * Keeps a list of named functions and runs those of a given name on the components of an object.
 * Several classes may share a name, as each entry tells by its result whether the component was of
 * its class.
 */
#include "engine/scene/Operations.h"

#include <vector>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
struct Operation {
  std::string Name;
  OperationCall Call;
};
// The list is made at the first call, so static initialisers in other source files cannot come too
// early for it.
std::vector<Operation>& Operations() {
  static std::vector<Operation> operations;
  return operations;
}
}  // namespace

int RegisterOperation(std::string name, OperationCall call) {
  Operations().push_back({std::move(name), call});
  return 0;
}

bool Perform(SceneObject& object, std::string_view name, int number, const std::string& text) {
  bool isKnown = false;
  std::vector<Ref<Component>> components;  // an operation may add or destroy some
  for (const auto& component : object.Components()) components.push_back(component.get());
  for (const Operation& operation : Operations()) {
    if (operation.Name != name) continue;
    // Each reference is tested just before its call, because an earlier operation may have
    // destroyed the component.
    for (const Ref<Component>& component : components)
      if (component) Guarded(component->Class().Name, [&] { isKnown |= operation.Call(*component, number, text); });
  }
  return isKnown;
}
}  // namespace engine
