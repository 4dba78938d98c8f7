#pragma once
#include <string>

namespace engine {
// A random id that nobody else has, as "3f0e8a52-9c41-4b7d-8d10-2f6f0a9b7c33".
std::string NewGuid();
}  // namespace engine
