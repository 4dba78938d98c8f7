#pragma once
#include <string>

namespace engine {
// An id of this installation: made at random when it is first asked for, and kept under this key.
std::string KeptId(const std::string& key);
}  // namespace engine
