#include "engine/drawing/Shaders.h"

namespace engine {
static const std::vector<Shader>& All() {
  static const std::vector<Shader> all = {{"Sprite", {}}, {"Thing", {}}};
  return all;
}

const Shader* Shader::Find(std::string_view name) {
  for (const Shader& shader : All())
    if (shader.Name == name) return &shader;
  return nullptr;
}
}  // namespace engine
