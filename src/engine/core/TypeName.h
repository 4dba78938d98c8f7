#pragma once
#include <string>
#include <typeinfo>

namespace engine {
// The name of a class as it stands in the source, for log lines.
std::string TypeName(const std::type_info& type);
}  // namespace engine
