/*
 * Compiles a vertex and a fragment shader, links them into one program on the graphics card and
 * fills in its uniforms. For each use, Begin selects the program and sets the common values, then
 * SetInputs adds those of a material. The setters find their uniforms through PlaceOf and write to
 * whichever program is in use, so another program's Begin in between would divert them.
 */
#include "engine/drawing/Program.h"

#include <GLES3/gl3.h>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/CardTextures.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/Texture.h"
#include "engine/drawing/View.h"

namespace engine {
static unsigned Compile(const std::string& name, unsigned kind, const std::string& code) {
  // The version must be the first line of a shader. DEPTH gets a decimal point, as in 20.0,
  // because GLSL ES does not turn whole numbers into floats.
  const std::string whole =
      fmt::format("#version 300 es\nprecision highp float;\nprecision highp sampler2DShadow;\n#define DEPTH {:.1f}\n{}",
                  View::Depth, code);
  const char* const text = whole.c_str();
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int worked = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &worked);
  if (!worked) {
    char words[2000] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    Log::Error("the shader {} is refused: {}", name, words);
  }
  return shader;
}

Program::Program(const std::string& name, const std::string& cornerCode, const std::string& pixelCode)
    : _program(glCreateProgram()) {
  const unsigned shaders[] = {Compile(name, GL_VERTEX_SHADER, cornerCode),
                              Compile(name, GL_FRAGMENT_SHADER, pixelCode)};
  for (const unsigned shader : shaders) glAttachShader(_program, shader);
  glLinkProgram(_program);
  // This only marks the shaders: while attached, they live on until the program is deleted.
  for (const unsigned shader : shaders) glDeleteShader(shader);
}
Program::~Program() {
  glDeleteProgram(_program);
}

void Program::Begin(const View& view, int width, int height) {
  glUseProgram(_program);
  Set("ToCamera", view.ToCamera);
  Set("ToScreen", view.ToScreen);
  Set("ViewSize", Vec4(width, height, view.Size));
  Set("HasShadows", Vec4(Screen::Instance().HasShadows()));
  Set("Time", Vec4(float(Clock::Instance().GameTime())));
  Set("Picture", PictureUnit);
  Set("Heights", HeightsUnit);
}
// Asks the driver once for each name. An unknown name gives -1, which is remembered too and which
// glUniform calls ignore.
int Program::PlaceOf(const std::string& name) {
  const auto [place, isNew] = _places.try_emplace(name);
  if (isNew) place->second = glGetUniformLocation(_program, name.c_str());
  return place->second;
}
void Program::Set(const std::string& name, int value) {
  glUniform1i(PlaceOf(name), value);
}
void Program::Set(const std::string& name, const Vec4& value) {
  glUniform4fv(PlaceOf(name), 1, &value[0]);
}
void Program::Set(const std::string& name, const Mat4& value) {
  glUniformMatrix4fv(PlaceOf(name), 1, false, &value[0][0]);
}
void Program::SetInputs(const Shader& shader, const MaterialValues& values, const MaterialValues& overrides,
                        CardTextures& textures) {
  // Units are handed out from 2 upwards, one for each texture and none for plain values, so the
  // first two stay with Picture and Heights.
  int unit = FirstInputUnit;
  for (const Shader::Input& input : shader.Inputs) {
    const Property property = input.Name;
    const MaterialValues& told = overrides.Has(property) ? overrides : values;
    if (!input.IsTexture) {
      Set(property.Name(), told.Get(property));
      continue;
    }
    const auto texture = told.GetTexture(property);
    // White stands in for a null texture, because multiplying by it changes nothing.
    textures.Bind(unit, texture ? texture : Texture::White());
    Set(property.Name(), unit++);
  }
}
}  // namespace engine
