/*
 * Draws solid things in groups that share mesh, material, overrides, shadow and highlight. Prepare
 * comes first: it sorts the view into kinds, hands their places to the meshes, compiles the pass's
 * own programs when due and fills the depth texture for shadows. Draw then goes over the same
 * kinds for the colours, the outlines and, if needed, the highlights. The kinds point to the
 * overrides of the view's renderers, so these must outlive the drawing of that view.
 */
#include "engine/drawing/SolidPass.h"

#include <GLES3/gl3.h>

#include <cmath>

#include "engine/drawing/CardTextures.h"
#include "engine/drawing/ContactShadow.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/ToonLook.h"
#include "engine/drawing/View.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
// Row0 to Row2 are the first three rows of a thing's matrix, with the shift in their last parts.
// SeenNormal divides the normal by the squared length of each column: where x is stretched by 2,
// dividing by 4 and multiplying by 2 leaves 1/2, which keeps the normal upright on the stretched
// face.
const std::string SolidCorners = R"(
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec4 OwnColour;
layout(location = 3) in vec4 Row0;
layout(location = 4) in vec4 Row1;
layout(location = 5) in vec4 Row2;
uniform mat4 ToCamera;
uniform mat4 ToScreen;
vec3 InWorld() {
  vec4 place = vec4(Position, 1.0);
  return vec3(dot(Row0, place), dot(Row1, place), dot(Row2, place));
}
// As the camera sees it; right also where the thing is stretched.
vec3 SeenNormal() {
  vec3 size = vec3(Row0.x * Row0.x + Row1.x * Row1.x + Row2.x * Row2.x, Row0.y * Row0.y + Row1.y * Row1.y + Row2.y * Row2.y,
                   Row0.z * Row0.z + Row1.z * Row1.z + Row2.z * Row2.z);
  vec3 normal = Normal / max(size, vec3(1e-8));
  return normalize(mat3(ToCamera) * vec3(dot(Row0.xyz, normal), dot(Row1.xyz, normal), dot(Row2.xyz, normal)));
}
)";

// Buried comes from ContactShadowCode, which ProgramFor therefore puts before this.
const char* const ThingCorners = R"(
out vec3 Facing;
out vec4 Colour;
out float Depth;
void main() {
  gl_Position = ToScreen * vec4(InWorld(), 1.0);
  Depth = Buried(gl_Position);
  Facing = SeenNormal();
  Colour = OwnColour;
}
)";
// Draws the outline: the back faces, slightly enlarged, stand out behind the thing as an even line.
const char* const OutlineCorners = R"(
uniform vec4 Reach;  // to each side and backwards, as parts of the screen
uniform vec4 Shift;  // of the whole
void main() {
  vec2 outwards = SeenNormal().xy;
  gl_Position = ToScreen * vec4(InWorld(), 1.0);
  gl_Position.xyz += vec3(outwards / max(length(outwards), 1e-3), 1.0) * Reach.xyz + Shift.xyz;
}
)";
const char* const OutlinePixels = R"(
uniform vec4 Ink;
out vec4 Pixel;
void main() { Pixel = Ink; }
)";
const char* const HeightCorners = "void main() { gl_Position = ToScreen * vec4(InWorld(), 1.0); }";
// Nothing to colour: the heights' frame buffer has only a depth texture, and depth is written
// without any help from here.
const char* const HeightPixels = "void main() {}";
}  // namespace

SolidPass::OwnPrograms::OwnPrograms()
    : Outline("outline", SolidCorners + OutlineCorners, OutlinePixels),
      Heights("heights", SolidCorners + HeightCorners, HeightPixels) {}

SolidPass::SolidPass() {
  glGenTextures(1, &_heightsTexture);
  glGenFramebuffers(1, &_heightsBuffer);
}
SolidPass::~SolidPass() {
  glDeleteTextures(1, &_heightsTexture);
  glDeleteFramebuffers(1, &_heightsBuffer);
}

void SolidPass::Sort(const View& view) {
  static const LayerMask highlit = Layers({"HintMatchItem", "TutorialHintMatchItem"});
  // Only the count is reset. The entries stay, so that their vectors of places keep their memory
  // for the next view.
  _kindCount = 0;
  for (const View::Thing& thing : view.Things) {
    const auto look = thing.Source->SharedMaterial() ? thing.Source->SharedMaterial() : thing.Source->PlainMaterial();
    // The shift binds tighter than the &, so for layer 5 this picks bit 5 of the mask.
    const bool isHighlit = highlit >> thing.Source->Object().Layer() & 1;
    size_t at = 0;
    // Overrides are compared by value, not by address, so two renderers with equal overrides share
    // a kind.
    while (at < _kindCount && !(_kinds[at].Shape == thing.Shape && _kinds[at].Look == look &&
                                _kinds[at].CastsShadow == thing.CastsShadow && _kinds[at].IsHighlit == isHighlit &&
                                *_kinds[at].Overrides == thing.Source->Overrides()))
      ++at;
    if (at == _kindCount) {
      // A new entry is needed only if this view has more kinds than any before it; otherwise an
      // old one is filled anew, and so every member must be set below.
      if (++_kindCount > _kinds.size()) _kinds.emplace_back();
      Kind& kind = _kinds[at];
      kind.Shape = thing.Shape;
      kind.Look = look;
      kind.Overrides = &thing.Source->Overrides();
      kind.CastsShadow = thing.CastsShadow;
      kind.IsHighlit = isHighlit;
      kind.Places.clear();
    }
    // glm stores columns. After transposing, rows[0] to rows[2] are the rows that the corner
    // shader expects.
    const Mat4 rows = glm::transpose(thing.Place);
    _kinds[at].Places.push_back({{rows[0], rows[1], rows[2]}});
  }
  _places.clear();
  // The places of all kinds lie end to end in one array. Kinds with 3 and 2 places get FirstPlace
  // 0 and 3.
  for (size_t at = 0; at < _kindCount; ++at) {
    _kinds[at].FirstPlace = _places.size();
    _places.insert(_places.end(), _kinds[at].Places.begin(), _kinds[at].Places.end());
  }
  _meshes.SetPlaces(_places.data(), _places.size());
}

void SolidPass::Prepare(const View& view, int width, int height) {
  Sort(view);
  // A first view without solid things skips the compiling, and the second view does it in any
  // case. If the first view has solid things, it must compile at once, because Draw needs the
  // programs.
  if (const bool isFirst = !std::exchange(_hasPrepared, true); !_own && (_kindCount || !isFirst)) _own.emplace();
  if (!Screen::Instance().HasShadows()) return;
  const bool isEmpty = _kindCount == 0;
  // The texture has half the size, rounded up: 101 pixels become 51. An empty view still clears it
  // once, so that no old shadows stay; further empty views can skip this.
  if (!(isEmpty && _heightsAreEmpty)) DrawHeights(view, (width + 1) / 2, (height + 1) / 2);
  _heightsAreEmpty = isEmpty;
}

void SolidPass::DrawHeights(const View& view, int width, int height) {
  // The texture stays bound to this unit after the pass, which is how the shaders of Draw find it.
  glActiveTexture(GL_TEXTURE0 + HeightsUnit);
  glBindTexture(GL_TEXTURE_2D, _heightsTexture);
  glBindFramebuffer(GL_FRAMEBUFFER, _heightsBuffer);
  // Storage is made anew only when the size changes, the first time included, as both sizes start
  // at 0.
  if (width != _width || height != _height) {
    _width = width;
    _height = height;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // A shadow lookup now gives the result of a comparison, not the depth: it passes where the
    // reference is at most the stored depth.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _heightsTexture, 0);
  }
  glViewport(0, 0, width, height);
  // glClear obeys the depth mask, so writing must be on before it.
  glDepthMask(true);
  glClear(GL_DEPTH_BUFFER_BIT);
  // The cleared texture is all an empty view needs. Going on would also be wrong, as _own may not
  // exist yet.
  if (!_kindCount) return;
  glEnable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  _own->Heights.Begin(view, width, height);
  for (size_t at = 0; at < _kindCount; ++at)
    if (_kinds[at].CastsShadow) Draw(_kinds[at], CardMeshes::Part::Rim);
}

// Compiles a program when its shader is first used and keeps it under the shader's address. The
// reference stays valid when others are added, since an unordered_map does not move its elements.
Program& SolidPass::ProgramFor(const Shader& shader) {
  const auto known = _programs.find(&shader);
  if (known != _programs.end()) return known->second;
  return _programs
      .try_emplace(&shader, std::string(shader.Name), SolidCorners + ContactShadowCode + ThingCorners,
                   shader.PixelCode())
      .first->second;
}

void SolidPass::Draw(const View& view, int width, int height, CardTextures& textures) {
  // This also guards _own, which Prepare is sure to have made only if there are kinds.
  if (!_kindCount) return;
  glEnable(GL_DEPTH_TEST);
  glDepthMask(true);
  glDisable(GL_BLEND);
  glEnable(GL_CULL_FACE);
  for (size_t at = 0; at < _kindCount; ++at) {
    const Kind& kind = _kinds[at];
    // A material whose shader is made for flat things is drawn in loud magenta here.
    const Shader& shader = kind.Look->Code().Fitting(Shader::Kind::Solid);
    Program& program = ProgramFor(shader);
    program.Begin(view, width, height);
    program.SetInputs(shader, kind.Look->Values(), *kind.Overrides, textures);
    Draw(kind);
  }

  const ToonLook look;
  // Now only back faces are drawn. The depth test hides them behind the thing itself, except where
  // they reach out beyond its edge.
  glCullFace(GL_FRONT);
  _own->Outline.Begin(view, width, height);
  _own->Outline.Set("Ink", Vec4(look.Ink, 1));
  // The screen runs from -1 to 1, so a length is doubled and divided by the view's size: 0.05 in a
  // view 10 wide becomes 0.01.
  _own->Outline.Set("Reach", Vec4(2 * look.OutlineWidth / view.Size, 2 * look.OutlineDepth / View::Depth, 0));
  _own->Outline.Set("Shift", Vec4(0));
  bool highlights = false;
  for (size_t at = 0; at < _kindCount; ++at) {
    highlights |= _kinds[at].IsHighlit;
    Draw(_kinds[at], CardMeshes::Part::Rim);
  }
  glCullFace(GL_BACK);
  glDisable(GL_CULL_FACE);
  if (highlights) DrawHighlights(view);
}

void SolidPass::Draw(const Kind& kind, CardMeshes::Part part) {
  _meshes.Draw(kind.Shape, part, kind.FirstPlace, kind.Places.size());
}

// Draws an even line around each highlighted thing, by drawing it again, shifted a little to each side. This is slower
// than the usual outline, but as good around sharp corners. In the stencil, 1 marks the thing's own pixels, which are
// left out, and 2 the line around them.
void SolidPass::DrawHighlights(const View& view) {
  const ToonLook look;
  // Without Reach the normals move nothing, and only Shift does. The outline program is still the
  // one that Draw began.
  _own->Outline.Set("Reach", Vec4(0));
  const auto push = [&](const Kind& kind, float reach, float depth) {
    constexpr int Ways = 16;
    // The 16 directions lie 22.5 degrees apart; way 4 shifts straight up. With a reach of 0 they
    // would all be the same, so one drawing is enough.
    for (int way = 0; way < Ways; ++way) {
      const float turn = float(way) * 2 * Pi / Ways;
      const Vec2 shift = Vec2(std::cos(turn), std::sin(turn)) * reach;
      _own->Outline.Set("Shift", Vec4(2.f * shift / view.Size, 2 * depth / View::Depth, 0));
      Draw(kind);
      if (reach == 0) return;
    }
  };
  const auto forHighlit = [this](const auto& call) {
    for (size_t at = 0; at < _kindCount; ++at)
      if (_kinds[at].IsHighlit) call(_kinds[at]);
  };
  glEnable(GL_STENCIL_TEST);
  // The stencil changes only where both the stencil and the depth test pass, so hidden parts leave
  // no mark.
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  glDepthFunc(GL_LEQUAL);

  glStencilFunc(GL_ALWAYS, 1, 0xFF);
  glColorMask(false, false, false, false);
  glDepthMask(false);
  // First only the stencil is written. The small step towards the camera lets the thing pass the
  // depth test against its own surface.
  forHighlit([&](const Kind& kind) { push(kind, 0, -0.01f); });
  glColorMask(true, true, true, true);
  glDepthMask(true);

  // The mask 1 compares only the lowest bit, and that of 2 is 0. So pixels with 0 or 2 pass and
  // the thing's own, with 1, do not; what is written is still the whole 2.
  glStencilFunc(GL_EQUAL, 2, 1);
  forHighlit([&](const Kind& kind) {
    // An override wins over the material's own value.
    const auto told = [&kind](const char* name) {
      return (kind.Overrides->Has(name) ? *kind.Overrides : kind.Look->Values()).Get(name);
    };
    _own->Outline.Set("Ink", told("_OutlineColor"));
    push(kind, look.OutlineWidth + told("_OutlineWidth").x, look.OutlineDepth);
  });

  // With the full mask only pixels of the coloured line pass. The narrower ink line is laid over
  // its inner part, without a depth test, as visibility was settled when the 2 was written.
  glStencilFunc(GL_EQUAL, 2, 0xFF);
  glDepthFunc(GL_ALWAYS);
  glDepthMask(false);
  _own->Outline.Set("Ink", Vec4(look.Ink, 1));
  forHighlit([&](const Kind& kind) { push(kind, look.OutlineWidth, 0); });
  glDepthFunc(GL_LEQUAL);
  glDisable(GL_STENCIL_TEST);
  // Leaves no marks for the next call, which counts on finding 0 around its things.
  glClear(GL_STENCIL_BUFFER_BIT);
}
}  // namespace engine
