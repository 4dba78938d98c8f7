#include "engine/drawing/Shaders.h"

#include <fmt/format.h>

#include "engine/drawing/ContactShadow.h"
#include "engine/drawing/ToonLook.h"
#include "engine/text/TextShader.h"

namespace engine {
namespace {
// What every flat shader finds.
constexpr char FlatBegin[] = R"(
in vec2 At;      // on the texture
in vec2 Across;  // 0 to 1 over the whole thing, from its lower left corner
in vec4 Tint;    // the renderer's colour, multiplied by its alpha
uniform sampler2D Picture;
)";
// What every solid shader finds.
constexpr char SolidBegin[] = R"(
in vec3 Facing;  // the normal as seen by the camera: x right, y up, z away
in vec4 Colour;  // and in its last part how much it shines
)";

const std::vector<Shader>& All() {
  using enum Shader::Kind;
  static const std::vector<Shader> all = {
      {"Sprite", "vec4 Paint() { return texture(Picture, At) * Tint; }"},

      // Leaves out what is nearly clear, so that a mask is as large as its picture.
      {"Mask", R"(
        vec4 Paint() {
          float alpha = texture(Picture, At).a;
          if (alpha < 0.1) discard;
          return vec4(alpha);
        })"},

      // Behind particles: soft at its sides, and less and less towards its end.
      {"Trail", R"(
        vec4 Paint() { return Tint * Across.x * smoothstep(0.0, 0.6, 1.0 - abs(2.0 * Across.y - 1.0)); })"},

      // What solid things lie on and throw their shadows on.
      {"Ground", R"(
        vec4 Paint() {
          vec4 colour = texture(Picture, At) * Tint;
          return vec4(mix(colour.rgb, Ink * colour.a, 0.5 * ContactShadow()), colour.a);
        })"},

      {"Thing",
       R"(
        vec4 Paint() {
          vec3 tone = Tone(Colour.rgb, Colour.a, normalize(Facing));
          tone = mix(tone, tone * Shade * 0.6, 0.5 * ContactShadow());
          float rim = 1.0 - abs(normalize(Facing).z);
          return vec4(mix(tone, _GlowColor.rgb, _GlowColor.a * (0.35 + 0.65 * rim)), 1.0);
        })",
       {{"_GlowColor"}, {"_OutlineColor", Vec4(1)}, {"_OutlineWidth", Vec4(0.1f, 0, 0, 0)}},
       Solid},

      {"Text",
       TextShaderCode,
       {{"_OutlineColor"}, {"_OutlineWidth"}, {"_UnderlayColor"}, {"_UnderlayOffset"}, {"_Gold"}}},
  };
  return all;
}
}  // namespace

const Shader* Shader::Find(std::string_view name) {
  for (const Shader& shader : All())
    if (shader.Name == name) return &shader;
  return nullptr;
}

const Shader& Shader::Loud(Kind kind) {
  constexpr std::string_view code = "vec4 Paint() { return vec4(1.0, 0.0, 1.0, 1.0); }";
  static const Shader flat{"", code}, solid{"", code, {}, Kind::Solid};
  return kind == Kind::Flat ? flat : solid;
}

std::string Shader::PixelCode() const {
  std::string code = For == Kind::Flat ? FlatBegin : SolidBegin;
  code += "uniform vec4 Time;  // seconds of game time\nout vec4 Pixel;\n";
  for (const Input& input : Inputs)
    code += fmt::format("uniform {} {};\n", input.IsTexture ? "sampler2D" : "vec4", input.Name);
  return code + ContactShadowCode + ToonLookSource + std::string(Code) + "\nvoid main() { Pixel = Paint(); }\n";
}
}  // namespace engine
