/*
 * Finds shaders by name and puts together the complete pixel code of one. PixelCode joins the
 * declarations for the shader's kind, a uniform for each input, the shared shadow and toon
 * functions, the shader's own Paint and a main that calls it. That order matters, because GLSL
 * must see a name declared before it is used.
 */
#include "engine/drawing/Shaders.h"

#include <fmt/format.h>

#include "engine/drawing/ContactShadow.h"
#include "engine/drawing/ToonLook.h"

namespace engine {
namespace {
// What every flat shader can use.
constexpr char FlatBegin[] = R"(
in vec2 At;      // on the texture
in vec2 Across;  // 0 to 1 over the whole thing, from its lower left corner
in vec4 Tint;    // the renderer's colour, multiplied by its alpha
uniform sampler2D Picture;
uniform vec4 Area;  // of the texture that the whole thing shows: left, top, right, bottom; see UsesArea
)";
// What every solid shader can use.
constexpr char SolidBegin[] = R"(
in vec3 Facing;  // the normal as seen by the camera: x right, y up, z away
in vec4 Colour;  // and in its last part how much it shines
in float Depth;  // in a heap, 0 to 1
)";
}  // namespace

const Shader* Shader::Find(std::string_view name) {
  for (const Shader& shader : All())
    if (shader.Name == name) return &shader;
  return nullptr;
}

const Shader& Shader::Loud(Kind kind) {
  constexpr std::string_view code = "vec4 Paint() { return vec4(1.0, 0.0, 1.0, 1.0); }";
  // Both live until the program ends, so their addresses can serve as keys, as in
  // SolidPass::ProgramFor.
  static const Shader flat{"", code}, solid{"", code, {}, Kind::Solid};
  return kind == Kind::Flat ? flat : solid;
}

std::string Shader::PixelCode() const {
  std::string code = For == Kind::Flat ? FlatBegin : SolidBegin;
  code += "uniform vec4 Time;  // seconds of game time\nout vec4 Pixel;\n";
  // An input named Glow becomes "uniform vec4 Glow;", or "uniform sampler2D Glow;" if it is a
  // texture.
  for (const Input& input : Inputs)
    code += fmt::format("uniform {} {};\n", input.IsTexture ? "sampler2D" : "vec4", input.Name);
  return code + ContactShadowCode + ToonLookSource + std::string(Code) + "\nvoid main() { Pixel = Paint(); }\n";
}
}  // namespace engine
