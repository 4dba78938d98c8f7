/*
 * Makes type names readable for messages by demangling them and cutting out the engine's
 * namespaces.
 */
#include "engine/core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {
std::string TypeName(const std::type_info& type) {
  int failed = 0;
  // The demangled text comes from malloc, hence std::free. On failure it is null, and the raw name
  // serves.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &failed),
                                                    std::free);
  std::string text = failed ? type.name() : name.get();
  for (const std::string_view space : {"engine::", "game::", "(anonymous namespace)::"})
    for (size_t at; (at = text.find(space)) != text.npos;) text.erase(at, space.size());
  return text;
}
}  // namespace engine
